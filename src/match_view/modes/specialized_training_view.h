// The view of a drill: a machine that throws shuttles stands in the opponent's place. A target is
// marked on the court, with a hint how to hit it. Points are not shown.
#pragma once

#include "match_view/views/rv_game_view.h"

class RVSpecializedTrainingLogic;

class RVSpecializedTrainingGameView : public RVGameView {
  public:
    RVSpecializedTrainingGameView(RVSpecializedTrainingLogic& drill, RVGameScene& scene);
    ~RVSpecializedTrainingGameView() override;

    void OnEnterGame() override;
    void OnStartGame() override;
    void OnReady() override;
    void OnHitOpAdd(const HitOp& op) override;
    void ShowScoreUpdate() override {}
    void OnSingleFinish(const FinishState& finishState) override;
    void OnAllFinish() override;

  private:
    void OnIngameTipsPopup();

    const RVSpecializedTrainingLogic& drill_;
    engine::Ref<engine::SceneObject> launcherObj_;
};

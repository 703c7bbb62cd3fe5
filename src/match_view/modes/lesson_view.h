// Lessons as they are seen: in place of points how often the player has done what he learns, and
// marks with a hint when a shot went wrong.
#pragma once

#include "match_view/rv_game_view.h"

class GuideAssist;
class GuideBaseTask;
class RVGuideGameLogic;
class RVTrainGameLogic;

class RVLessonGameView : public RVGameView {
  public:
    RVLessonGameView(RVGameLogic& lesson, RVGameScene& scene);
    ~RVLessonGameView() override;

    void OnEnterGame() override;
    void OnReady() override;
    void OnSingleFinish(const FinishState& finishState) override;
    void OnAllFinish() override;
    void OnDestroy() override;  // perhaps before it has begun

  protected:
    virtual const GuideBaseTask* Task() const = 0;

  private:
    void OnProgressUpdate(int stepId);
    void OnBadmintonFallTips(Fix64_3 downPos, bool isMyHit);

    engine::Ref<GuideAssist> guideAssist_;
};

// A floor of the tower that teaches one shot, and shows how it is played.
class RVTrainGameView : public RVLessonGameView {
  public:
    RVTrainGameView(RVTrainGameLogic& lesson, RVGameScene& scene);

    void OnEnterGame() override;
    void OnStartGame() override;
    void OnSingleFinish(const FinishState& finishState) override;

  private:
    const GuideBaseTask* Task() const override;
    void OnPlayerHit(HitInfo hit);
    // How to play the shot, from when the machine has hit until the player does.
    void ShowHint() const;
    static void HideHint();

    const RVTrainGameLogic& lesson_;
};

// The tutorial: some of its steps count.
class RVGuideGameView : public RVLessonGameView {
  public:
    RVGuideGameView(RVGuideGameLogic& lesson, RVGameScene& scene);

    void OnEnterGame() override;

  private:
    const GuideBaseTask* Task() const override;
    void OnGuideStepUpdate(int guideId, int stepId);
    void OnChangeGameParam();
};

// The player only runs about.
class RVTestMoveGameView : public RVGameView {
  public:
    using RVGameView::RVGameView;

    void OnReady() override { PlayWait(); }
};

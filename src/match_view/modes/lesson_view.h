// The views of lessons: they show the player's progress instead of points, and a mark and a hint
// after a wrong shot.
#pragma once

#include "match_view/views/rv_game_view.h"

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
    void OnDestroy() override;  // may be called before the match has started

  protected:
    virtual const GuideBaseTask* Task() const = 0;

  private:
    void OnProgressUpdate(int stepId);
    void OnBadmintonFallTips(Fix64_3 downPos, bool isMyHit);

    engine::Ref<GuideAssist> guideAssist_;
};

// The view of a tower floor (a level of the tower) that teaches one shot. It also shows how to
// swipe for this shot.
class RVTrainGameView : public RVLessonGameView {
  public:
    RVTrainGameView(RVTrainGameLogic& lesson, RVGameScene& scene);

    void OnEnterGame() override;
    void OnSingleFinish(const FinishState& finishState) override;
    void OnAllFinish() override;

  private:
    const GuideBaseTask* Task() const override;
    void OnPlayerHit(HitInfo hit);
    // Shows how to swipe for the shot. The hint stays until the player hits the shuttle or the
    // rally ends.
    void ShowHint();
    static void HideHint();

    const RVTrainGameLogic& lesson_;
};

// The view of the tutorial. It shows progress only in steps in which the player repeats a shot.
class RVGuideGameView : public RVLessonGameView {
  public:
    RVGuideGameView(RVGuideGameLogic& lesson, RVGameScene& scene);

    void OnEnterGame() override;

  private:
    const GuideBaseTask* Task() const override;
    void OnGuideStepUpdate(int guideId, int stepId);
    void OnChangeGameParam();
};

// The view of a match for testing how players move, without a shuttle.
class RVTestMoveGameView : public RVGameView {
  public:
    using RVGameView::RVGameView;

    void OnReady() override { PlayWait(); }
};

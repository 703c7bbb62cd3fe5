// Matches that teach the player: the opponent is a coach who only feeds shuttles, points are not
// counted, and the match ends when the player has completed a task.
#pragma once

#include "match/modes/train_guide_task.h"
#include "match/rally/game_logic.h"

class RVLessonLogic : public RVGameLogic {
  public:
    using RVGameLogic::RVGameLogic;

    // Prepares a match like RVGameLogic::EnterGame(), but without skills and without the guides of
    // story levels.
    void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) override;

  protected:
    void InitGuideGameParam(bool isHomeServe);
    // Notifies the task that a rally is over.
    void NotifyTask(GuideBaseTask* task, bool isHomeFieldWin, const Fix64_3& downPos);
};

// The match on a training floor of the tower. It teaches one type of shot.
class RVTrainGameLogic : public RVLessonLogic {
  public:
    template <class... Args>
    explicit RVTrainGameLogic(const Configs::TutorialLevel& level, Args&&... args)
        : RVLessonLogic(std::forward<Args>(args)...), guideTask(*this, level) {}

    TrainGuideTask guideTask;

    bool IsWanted(ShotType shotType) const override { return guideTask.IsWanted(shotType); }
    void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) override;
    void StartGame() override;
    void FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int fallState) override;
};

// The tutorial for new players. Each of its steps has its own task.
class RVGuideGameLogic : public RVLessonLogic {
  public:
    using RVLessonLogic::RVLessonLogic;

    int guideId = 0;
    engine::Ref<GuideBaseTask> guideTask;

    bool IsWanted(ShotType shotType) const override {
        return !guideTask || guideTask->IsWanted(shotType);
    }
    void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) override;
    void StartGame() override;
    void FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int fallState) override;

  private:
    void OnGuideStepUpdate(int guideId, int stepId);
};

// A match for testing movement: the player's actor runs to tapped positions, without a shuttle.
class RVTestMoveGameLogic : public RVLessonLogic {
  public:
    using RVLessonLogic::RVLessonLogic;

    void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) override;
    void StartGame() override;
    void DoAccurateHit(const HitOp&, bool) override {}
};

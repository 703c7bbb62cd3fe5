// One step of the tutorial that is played in a match. It begins with an event, watches what the
// player does, and tells whoever started it when he has done what it asks.
#pragma once

#include "match/modes/train_guide_task.h"

class GuideStepTask : public GuideBaseTask {
  public:
    explicit GuideStepTask(const RVGuideStepConfig& step) { config = step; }

    void StartTask(std::function<void()> finishCallback);
    // Its successor begins first. Nothing that it has registered is called any more.
    virtual void OnTaskCompleted();

  protected:
    virtual void OnStart() {}
    static RVGameLogic& Logic();

  private:
    std::function<void()> finishCallback_;
};

// Null when the step is not one of these.
std::shared_ptr<GuideStepTask> MakeRallyLesson(const RVGuideStepConfig& step);
// All others.
std::shared_ptr<GuideStepTask> MakeTipStep(const RVGuideStepConfig& step);

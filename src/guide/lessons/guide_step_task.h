// One step of the tutorial, which is played in a match. The step's configuration names the events
// that start and end it. Subclasses check what the player does.
#pragma once

#include "match/modes/train_guide_task.h"

class GuideStepTask : public GuideBaseTask {
  public:
    explicit GuideStepTask(const RVGuideStepConfig& step) { config = step; }

    void StartTask(std::function<void()> finishCallback);
    // Starts the next step, continues the match and removes all listeners of this step.
    virtual void OnTaskCompleted();

  protected:
    virtual void OnStart() {}
    static RVGameLogic& Logic();

  private:
    std::function<void()> finishCallback_;
};

// Creates a step in which a coach teaches shots. Returns null if `step` is of another type.
std::shared_ptr<GuideStepTask> MakeRallyLesson(const RVGuideStepConfig& step);
// Creates a step that shows a tip or counts shots. Use this if MakeRallyLesson() returns null.
std::shared_ptr<GuideStepTask> MakeTipStep(const RVGuideStepConfig& step);

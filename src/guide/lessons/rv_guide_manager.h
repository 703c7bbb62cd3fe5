// Runs the tutorial, which is played in a match (MatchMode::Tutorial). Creates a task for each step
// of the player's guide and runs one after the other.
//
//   RVGuideManager::GetInstance().LoadGuide();  // before the match uses CurTask()
#pragma once

#include <vector>

#include "guide/lessons/guide_step_task.h"

class RVGuideManager : public engine::Owner {
  public:
    static RVGuideManager& GetInstance();

    static bool IsInGuide();  // whether the player still has to finish the tutorial
    static int GetCurGuideId();
    static GuideType GetCurGuideType();

    void LoadGuide();
    void ForceClose();  // completes the current step
    void AllFinish();   // ends the tutorial without completing the current step
    // Returns the current step, or the last one if all steps are completed.
    GuideStepTask* CurTask() const { return currentTask_.get(); }

  private:
    void StartNextTask();
    void OnTaskCompleted();

    // All steps, in the order of the tutorial.
    std::vector<std::shared_ptr<GuideStepTask>> guideTasks_;
    std::shared_ptr<GuideStepTask> currentTask_;
    int curStepIndex_ = 0;
};

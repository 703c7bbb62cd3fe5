// The tutorial that is played in a match (MatchMode::Tutorial): makes a task of each step of the
// player's guide and lets one after the other run.
//
//   RVGuideManager::GetInstance().LoadGuide();  // before the match asks for its task
#pragma once

#include <vector>

#include "guide/lessons/guide_step_task.h"

class RVGuideManager : public engine::Owner {
  public:
    static RVGuideManager& GetInstance();

    static bool IsInGuide();  // the player has not ended it yet
    static int GetCurGuideId();
    static GuideType GetCurGuideType();

    void LoadGuide();
    void ForceClose();  // the present step counts as done
    void AllFinish();   // and no other follows
    // After the last step still that one.
    GuideStepTask* CurTask() const { return currentTask_.get(); }

  private:
    void StartNextTask();
    void OnTaskCompleted();

    std::vector<std::shared_ptr<GuideStepTask>> guideTasks_;  // in their order
    std::shared_ptr<GuideStepTask> currentTask_;
    int curStepIndex_ = 0;
};

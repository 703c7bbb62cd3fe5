// All open guides of one kind, of which one runs at a time.
#pragma once

#include <map>

#include "guide/lobby/guide_node.h"

class GuideLogic {
  public:
    bool IsInGuide() const { return running_ && running_->State() != GuideNodeState::Paused; }

    // Goes on with the running guide, or starts the first whose panel is on top.
    void Update();
    // In place of one of that id, whose progress is lost.
    void GenGuideTree(const Configs::GuideStepGroup& row);
    void StopGuide();
    void ClearData();
    void ViewChange() {
        if (running_) running_->ViewChange();
    }

  private:
    void SetRunningGuide(GuideNode& guide);
    void UpdateRunning();
    void Remove(int guideId);

    std::map<int, std::unique_ptr<GuideNode>> guides_;  // by id: a lower one comes first
    GuideNode* running_ = nullptr;                      // one of them
};

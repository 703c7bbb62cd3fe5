// All open guides of one kind: either the forced ones, which block all other input, or the weak
// ones, which the player can ignore. Only one of them runs at a time.
#pragma once

#include <map>

#include "guide/lobby/guide_node.h"

class GuideLogic {
  public:
    // Returns false while the guide waits for the page of its next step.
    bool IsInGuide() const {
        return running_ && running_->State() != GuideNodeState::Paused &&
               running_->State() != GuideNodeState::None;
    }

    // Continues the running guide if its panel is on top. Otherwise starts the first guide whose
    // panel is on top.
    void Update();
    // Adds a guide. A guide with the same id is replaced, and its progress is lost.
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

    std::map<int, std::unique_ptr<GuideNode>> guides_;  // by id; guides with lower ids start first
    GuideNode* running_ = nullptr;                      // the guide that is running; null: none
};

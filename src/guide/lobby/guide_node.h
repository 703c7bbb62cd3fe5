// One guide of the lobby. Asks the server whether the guide may start, and then runs its steps.
#pragma once

#include "config/tables/guide_step_group.h"
#include "engine/tasks/task.h"
#include "guide/lobby/guide_step_node.h"

class GuideNode : public engine::Owner {
  public:
    explicit GuideNode(const Configs::GuideStepGroup& row);

    int Id() const { return row_.Id; }
    GuideNodeState State() const { return state_; }
    int CurrentStepIndex() const { return index_; }
    bool IsOver() const {
        return state_ == GuideNodeState::Completed || state_ == GuideNodeState::Error;
    }

    // Returns whether the guide's current step is running or can begin now.
    bool CheckCondition() { return step_ && (step_->IsRunning() || step_->CheckCondition()); }
    GuideNodeState Update();
    // Call this when the current step can't continue because its panel is not on top. Returns
    // whether to pause the guide. The first call returns false, so that the guide continues if the
    // panels are only changing.
    bool CountMiss() { return ++misses_ > 1; }
    // Pauses the guide. It continues with the same step, or starts again if the player has not
    // completed any step of it yet.
    void Stop();
    void Reset();  // the guide will start again with its first step
    void ViewChange() {
        if (step_) step_->ViewChange();
    }

  private:
    void Start();
    engine::Task<> AskServer();
    void NextStep();

    const Configs::GuideStepGroup& row_;
    GuideNodeState state_ = GuideNodeState::None;
    int index_ = -1, misses_ = 0;
    bool hasTaught_ = false;  // the player has completed a step that was shown
    std::unique_ptr<GuideStepNode> step_;
    std::unique_ptr<engine::CancellationSource> starting_;
};

// One step of a guide: the panels where it can begin, and the click that completes it.
#pragma once

#include <memory>
#include <optional>

#include "config/tables/guide_step.h"
#include "engine/tasks/life.h"

enum class GuideNodeState { None, Start, Running, Paused, Completed, Error, Dirty };

class GuideStepNode : public engine::Owner {
  public:
    // What the player has to click, as in the column ConditionType of the table: the button,
    // anything, or anything that then also receives the click.
    enum Click { Button = 1, Screen = 2, ScreenThrough = 4 };

    GuideStepNode(int guideId, bool isForced, const Configs::GuideStep& row)
        : guideId(guideId), isForced(isForced), row(row) {}

    const int guideId;
    const bool isForced;
    const Configs::GuideStep& row;

    bool IsRunning() const { return state_ == GuideNodeState::Running; }
    // Returns whether one of its panels has been on top for long enough and shows the button.
    bool CheckCondition();
    // Shows the step if necessary. Returns Completed after the player has clicked, or if there is
    // nothing to do.
    GuideNodeState Update();
    void Stop();
    // Called when another panel opens or closes. The step only continues if CheckCondition() is
    // true again. A weak step is hidden immediately.
    void ViewChange();

    // Called by the overlay. The next update of the guide reacts to it.
    void Complete() { isCompleted_ = true; }
    void Fail() { state_ = GuideNodeState::Error; }

    bool IsShown() const { return shown_ != nullptr; }
    // Ends when the overlay has to close.
    engine::Life WhileShown() const { return shown_->GetLife(); }

  private:
    bool HasButton() const;
    bool IsAtTarget() const;
    void Show();

    GuideNodeState state_ = GuideNodeState::None;
    std::unique_ptr<engine::CancellationSource> shown_;
    bool isCompleted_ = false;   // since it was shown
    engine::Subscription turn_;  // of a forced step: keeps other panels from appearing
    std::optional<double> onTopSince_;
};

// One step of a guide: the panels where it can begin, and the click that completes it.
#pragma once

#include <memory>
#include <optional>

#include "config/tables/guide_step.h"
#include "engine/tasks/life.h"

enum class GuideNodeState { None, Start, Running, Paused, Completed, Error, Dirty };

class GuideStepNode : public engine::Owner {
  public:
    // What the player has to click (column ConditionType of the table GuideStep):
    //   Button: the button of this step
    //   Screen: any position
    //   ScreenThrough: any position; the panel behind the guide also receives the click
    enum Click { Button = 1, Screen = 2, ScreenThrough = 4 };

    GuideStepNode(int guideId, bool isForced, const Configs::GuideStep& row)
        : guideId(guideId), isForced(isForced), row(row) {}

    const int guideId;
    const bool isForced;
    const Configs::GuideStep& row;

    // Returns whether the page behind the step can't be touched.
    bool BlocksPage() const { return isForced || row.ConditionType != Button; }
    bool IsRunning() const { return state_ == GuideNodeState::Running; }
    // Returns whether one of the step's panels has been on top for long enough and shows the
    // button, and the guide's own panel is loaded.
    bool CheckCondition();
    // Shows the step if it is not visible yet. Returns Completed after the player has clicked, or
    // if the click would change nothing.
    GuideNodeState Update();
    void Stop();
    // Called when another panel opens or closes. The step only continues if CheckCondition() is
    // true again. The step of a weak guide is hidden immediately.
    void ViewChange();

    // Called by the panel UIGuideView. The guide reacts in its next update.
    void Complete() { isCompleted_ = true; }
    void Fail() { state_ = GuideNodeState::Error; }

    bool IsShown() const { return shown_ != nullptr; }
    // Returns a Life that ends when UIGuideView has to close.
    engine::Life WhileShown() const { return shown_->GetLife(); }

  private:
    bool HasButton() const;
    bool IsAtTarget() const;
    void Show();

    GuideNodeState state_ = GuideNodeState::None;
    std::unique_ptr<engine::CancellationSource> shown_;
    bool isCompleted_ = false;  // the player has clicked since the step was shown
    std::optional<double> onTopSince_;
};

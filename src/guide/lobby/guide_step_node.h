// One step of a guide: where it may begin, and the click for which it then waits.
#pragma once

#include <memory>
#include <optional>

#include "config/tables/guide_step.h"
#include "engine/tasks/life.h"

enum class GuideNodeState { None, Start, Running, Paused, Completed, Error, Dirty };

class GuideStepNode : public engine::Owner {
  public:
    // What has to be pressed, by the table's column ConditionType: the button, anything at all, or
    // anything, which then gets the click too.
    enum Click { Button = 1, Screen = 2, ScreenThrough = 4 };

    GuideStepNode(int guideId, bool isForced, const Configs::GuideStep& row)
        : guideId(guideId), isForced(isForced), row(row) {}

    const int guideId;
    const bool isForced;
    const Configs::GuideStep& row;

    bool IsRunning() const { return state_ == GuideNodeState::Running; }
    // One of its panels is on top for long enough, and has its button.
    bool CheckCondition();
    // Shows itself if it does not yet. Completed, once the player has done it.
    GuideNodeState Update();
    void Stop();
    // Another panel came or went: whether it may begin is asked again before it goes on. A weak one
    // makes room at once.
    void ViewChange();

    // From the overlay. It is the guide's next update that takes note.
    void Complete() { isCompleted_ = true; }
    void Fail() { state_ = GuideNodeState::Error; }

    bool IsShown() const { return shown_ != nullptr; }
    // Ends when the overlay has to go.
    engine::Life WhileShown() const { return shown_->GetLife(); }

  private:
    bool HasButton() const;
    void Show();

    GuideNodeState state_ = GuideNodeState::None;
    std::unique_ptr<engine::CancellationSource> shown_;
    bool isCompleted_ = false;   // since it was shown
    engine::Subscription turn_;  // of a forced one: nothing else comes between
    std::optional<double> onTopSince_;
};

#include "guide/lobby/guide_step_node.h"

#include "data/guide/guide_helper.h"
#include "engine/tasks/clock.h"
#include "engine/ui/input.h"
#include "engine/ui/rectangle.h"
#include "guide/lobby/lobby_guides.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/guide.h"

bool GuideStepNode::CheckCondition() {
    const auto isOnTop = [](const std::string& panel) {
        return LobbyGuides::GetInstance().IsTopView(panel);
    };
    // The step would block the button that the player is pressing.
    const bool isPressing = BlocksPage() && engine::Input::MouseIsDown();
    const bool isFree = IsShown() || (Turns::IsIdle() && !isPressing);
    if (!isFree || !std::ranges::any_of(row.TriggerWindows, isOnTop)) {
        onTopSince_.reset();
        return false;
    }
    const int seconds = row.TriggerNum / 1000;
    const double now = engine::Clock::RealTime();
    // The guide's panel is loaded first. Otherwise the player could leave the page before the panel
    // blocks all other buttons.
    IUIViewBehaviour& view = Panels::Find(UIGuideView::Info());
    if (!onTopSince_) {
        onTopSince_ = now;
        view.PrepareView();
    }
    if (!view.IsPrepared()) LobbyGuides::GetInstance().UpdateSoon();
    return now - *onTopSince_ >= seconds && HasButton() && view.IsPrepared();
}

// Returns whether the player can touch the button: it is active, not scrolled away and not covered.
bool GuideStepNode::HasButton() const {
    if (row.ConditionType != Button) return true;
    const auto* const entry = GuideHelper::TryGetGuideViewBinding(row.ConditionNum);
    if (!entry || entry->isClickThrough) return entry != nullptr;
    const engine::SceneObject& button = entry->button->Object();
    const engine::Rectangle* const rectangle = engine::Rectangle::Of(button);
    if (!rectangle) return false;
    const engine::SceneObject* object = LobbyGuides::ObjectAt(rectangle->ScreenRect().Center());
    while (object && object != &button) object = object->Parent();
    return object != nullptr;
}

// Returns whether the step leads to the home page while the player is already there. A click on the
// tab would change nothing.
bool GuideStepNode::IsAtTarget() const {
    return row.ConditionType == Button && row.ConditionNum == "tagMain" &&
           LobbyGuides::GetInstance().IsTopView("uimain");
}

GuideNodeState GuideStepNode::Update() {
    if (state_ == GuideNodeState::Error) return state_;
    if (!isCompleted_ && IsAtTarget()) {
        LobbyGuides::GetInstance().UpdateSoon();
        return GuideNodeState::Completed;
    }
    state_ = GuideNodeState::Running;
    if (!IsShown()) Show();
    return isCompleted_ ? GuideNodeState::Completed : state_;
}

void GuideStepNode::Show() {
    engine::Log::Info("Guide", "引导: 开始引导步骤 ID={}, GuideID={}", row.Id, guideId);
    shown_ = std::make_unique<engine::CancellationSource>();
    isCompleted_ = false;
    UIGuideView::Show(this);
}

void GuideStepNode::Stop() {
    state_ = GuideNodeState::Paused;
    shown_.reset();
}

void GuideStepNode::ViewChange() {
    if (!IsRunning()) return;
    state_ = GuideNodeState::Dirty;
    if (!isForced) shown_.reset();
}

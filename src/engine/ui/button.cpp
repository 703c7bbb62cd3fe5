#include "engine/ui/button.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

namespace engine {

void Button::Click() {
    if (!IsLive() || !IsInteractable()) return;
    CallBound(calls);
    onClick.Call();
}

void Button::Renew() {
    seenFrom_ = Clock::UnscaledTime() + PointerEvent::ToSeeIt;
}

void Button::OnPointerClick(const PointerEvent&) {
    if (Clock::UnscaledTime() >= seenFrom_) Click();
}

COMPONENT(Button);

}  // namespace engine

/*
 * Turns clicks, from the pointer or from code, into bound calls and listener calls.
 */
#include "engine/ui/button.h"

#include "engine/scene/component_type.h"

namespace engine {

void Button::Click() {
    if (!IsLive() || !IsInteractable()) return;
    CallBound(calls);
    onClick.Call();
}

COMPONENT(Button);

}  // namespace engine

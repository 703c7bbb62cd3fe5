#include "engine/ui/button.h"

#include "engine/scene/component_type.h"

namespace engine {

void Button::Click() {
    if (!IsLive() || !IsInteractable()) return;
    for (const BoundCall& call : std::vector(calls))
        if (call.target && !CallMethod(*call.target, call.method, call.argument))
            Log::Warning("UI", "{}: nobody on {} has {}", Object().Name(), call.target->Name(),
                         call.method);
    onClick.Call();
}

void Button::OnPointerClick(const PointerEvent&) {
    Click();
}

COMPONENT(Button);

}  // namespace engine

/*
 * Flips a flag on clicks and shows it through the mark's alpha.
 */
#include "engine/ui/toggle.h"

#include "engine/scene/component_type.h"

namespace engine {

void Toggle::SetOn(bool on) {
    if (on == isOn) return;
    // Stored before the calls, so listeners already read the new state.
    isOn = on;
    CallBound(calls, on);
    onChanged.Call(on);
}

void Toggle::Show() {
    Widget::Show();
    if (mark) mark->SetTint(Color().WithAlpha(isOn ? 1 : 0));
}

void Toggle::OnPointerClick(const PointerEvent&) {
    if (IsInteractable()) SetOn(!isOn);
}

COMPONENT(Toggle);

}  // namespace engine

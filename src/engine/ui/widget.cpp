/*
 * Turns pointer events into a pressed flag, which Show() turns into a tint and an eased change of
 * size and depth. The graphic is looked up on each call and may be missing.
 */
#include "engine/ui/widget.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/ui/canvas.h"

namespace engine {
namespace {

Graphic* ShownBy(const Widget& widget) {
    if (widget.target) return widget.target.Get();
    const Rectangle* rectangle = Rectangle::Of(widget.Object());
    return rectangle ? rectangle->Parts().graphic : nullptr;
}

}  // namespace

bool Widget::IsInteractable() const {
    if (!interactable) return false;
    // Starts at the widget's own node, so a group there counts too.
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (const Rectangle* rectangle = Rectangle::Of(*object))
            if (const CanvasGroup* group = rectangle->Parts().group)
                if (!group->interactable) return false;
    return true;
}

void Widget::Show() {
    Graphic* shown = ShownBy(*this);
    if (!shown) return;
    const bool usable = IsInteractable();
    shown->SetTint(!usable ? disabledColor : isPressed_ ? pressedColor : Color());
    ShowPress(*shown);
}

void Widget::ShowPress(Graphic& shown) {
    constexpr float Down = 0.05f, Up = 0.08f;  // duration of the animations, in seconds
    const double now = Clock::UnscaledTime();
    const float passed = static_cast<float>(now - std::exchange(pressShown_, now));
    // A frame of 0.01 s adds 0.2 while pressed and takes away 0.125 after release. Clamping
    // absorbs long gaps between updates.
    pressed_ = Clamp01(pressed_ + (isPressed_ ? passed / Down : -passed / Up));
    shown.SetPress({Lerp(1, pressedScale, pressed_), shown.PressDepth() * pressed_});
}

void Widget::OnPointerDown(const PointerEvent&) {
    isPressed_ = IsInteractable();
}
void Widget::OnPointerUp(const PointerEvent&) {
    isPressed_ = false;
}

void Widget::OnEnabled() {
    JoinNode(*this, &NodeParts::widget);
}
void Widget::OnDisabled() {
    LeaveNode(*this, &NodeParts::widget);
    // Without this reset, a widget disabled during a press would still look pressed when it is
    // enabled again.
    isPressed_ = false;
    pressed_ = 0;
    if (Graphic* shown = ShownBy(*this)) shown->SetPress({});
}

}  // namespace engine

/*
 * Keeps a number within a range, shows it through the anchors of the fill and the handle, and sets
 * it from the pointer. Show() turns the value into a fraction of the track, and Follow() does the
 * reverse for presses and drags. Both measure from the left or bottom edge and flip the fraction
 * for reversed directions.
 */
#include "engine/ui/slider.h"

#include "engine/scene/component_type.h"

namespace engine {

float Slider::Value() const {
    const float inside = std::max(minValue, std::min(maxValue, value));
    return wholeNumbers ? std::round(inside) : inside;
}

float Slider::NormalizedValue() const {
    return maxValue > minValue ? (Value() - minValue) / (maxValue - minValue) : 0;
}

void Slider::SetValue(float newValue) {
    // Compares usable values, so a raw value of 12 in a range up to 10 counts as 10, and setting
    // 10 calls nobody.
    const float before = Value();
    value = newValue;
    value = Value();
    if (value == before) return;
    CallBound(calls, value);
    onChanged.Call(value);
}

void Slider::Show() {
    Widget::Show();
    const float part = IsReversed() ? 1 - NormalizedValue() : NormalizedValue();
    const auto along = [this](Vector2& v) -> float& { return IsVertical() ? v.y : v.x; };
    if (fill) {
        // For example, RightToLeft at 0.3 fills from 0.7 to 1, with the handle at 0.7.
        along(fill->anchorMin) = IsReversed() ? part : 0;
        along(fill->anchorMax) = IsReversed() ? 1 : part;
    }
    if (handle) along(handle->anchorMin) = along(handle->anchorMax) = part;
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Widget::OnPointerDown(event);
    Follow(event);
}
void Slider::OnDrag(const PointerEvent& event) {
    Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    if (!IsInteractable()) return;
    const Ref<Rectangle> moved = handle ? handle : fill;
    // Anchors are fractions of the parent's rectangle, so the pointer has to be measured there
    // too.
    Rectangle* track = moved ? Rectangle::Of(*moved->Object().Parent()) : nullptr;
    if (!track) track = Rectangle::Of(Object());
    const Rect& room = track->Rect();
    if (!(room.width > 0 && room.height > 0)) return;
    const Vector2 at = track->ScreenToLocal(event.position);
    const float part = IsVertical() ? (at.y - room.y) / room.height : (at.x - room.x) / room.width;
    SetValue(Lerp(minValue, maxValue, Clamp01(IsReversed() ? 1 - part : part)));
}

COMPONENT(Slider);

}  // namespace engine

/*
 * Passes each press, release and drag on as a signal with the position and pointer id, and keeps
 * no state between the events.
 */
#include "match_view/play/touch_area_handler.h"

#include "engine/scene/component_type.h"

COMPONENT(TouchAreaHandler);

void TouchAreaHandler::OnPointerDown(const engine::PointerEvent& event) {
    OnTouchDown.Call(event.position, event.pointerId);
}

void TouchAreaHandler::OnPointerUp(const engine::PointerEvent& event) {
    OnTouchUp.Call(event.position, event.pointerId);
}

void TouchAreaHandler::OnDrag(const engine::PointerEvent& event) {
    OnTouchMove.Call(event.position, event.pointerId);
}

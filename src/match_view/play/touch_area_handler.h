// Reports the touches on its node, with their position and pointer id.
#pragma once

#include "engine/tasks/life.h"
#include "engine/ui/pointer_event.h"

// Turns three kinds of pointer event into signals, so that other code can follow touches without
// being a pointer handler itself.
class TouchAreaHandler : public engine::Component,
                         public engine::PointerDownHandler,
                         public engine::PointerUpHandler,
                         public engine::DragHandler {
  public:
    // The int is the pointer id, which tells simultaneous touches apart.
    engine::Signal<engine::Vector2, int> OnTouchDown, OnTouchUp, OnTouchMove;

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(TouchAreaHandler, (engine::Component), (), (), ())
};

// What a finger or the mouse does to a node. A component that derives from one of the handlers gets
// that event of its node, and of nodes below it that have no such handler themselves.
#pragma once

#include "engine/draw/window_event.h"
#include "engine/scene/scene_object.h"

namespace engine {

struct PointerEvent {
    static constexpr int Mouse = -1;  // its primary button

    int pointerId = Mouse;  // fingers count from 0
    Vector2 position;       // pixels, y up
    Vector2 pressPosition;
    Vector2 delta;  // since the last event of this pointer; of a scroll, how far the wheel turned
    Ref<SceneObject> target;  // the node that was hit, now or when the pointer came down
    int clickCount = 0;       // 2 for the second of a double click
    bool dragging = false;
    bool isLost = false;  // where and when the finger was lifted nobody knows
    double time = 0;      // as that of the window's event, whatever the frame rate
};

class PointerDownHandler {
  public:
    virtual ~PointerDownHandler() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
};
// Reaches whom the press reached, wherever the finger is by then.
class PointerUpHandler {
  public:
    virtual ~PointerUpHandler() = default;
    virtual void OnPointerUp(const PointerEvent& event) = 0;
};
class PointerClickHandler {
  public:
    virtual ~PointerClickHandler() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};
// These come to all nodes from the one under the pointer up.
class PointerEnterHandler {
  public:
    virtual ~PointerEnterHandler() = default;
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
};
class PointerExitHandler {
  public:
    virtual ~PointerExitHandler() = default;
    virtual void OnPointerExit(const PointerEvent& event) = 0;
};
// A drag begins once the finger has moved a little; then a press that others got is over.
class DragHandler {
  public:
    virtual ~DragHandler() = default;
    virtual void OnMayDrag(const PointerEvent&) {}  // the finger came down
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};
class ScrollHandler {
  public:
    virtual ~ScrollHandler() = default;
    virtual void OnScroll(const PointerEvent& event) = 0;
};
// One node at a time is selected: it gets the keys and what is typed.
class SelectHandler {
  public:
    virtual ~SelectHandler() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    virtual void OnKey(const WindowEvent&) {}
};

}  // namespace engine

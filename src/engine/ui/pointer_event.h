// Touch and mouse events. A component receives an event by deriving from its handler. If the node
// under the pointer has no such handler, the nearest node above that has one gets the event.
#pragma once

#include "engine/draw/window_event.h"
#include "engine/scene/scene_object.h"

namespace engine {

struct PointerEvent {
    static constexpr int Mouse = -1;  // the mouse with its primary button

    int pointerId = Mouse;  // Mouse, or the number of the touch, from 0
    Vector2 position;       // screen pixels, y up
    Vector2 pressPosition;
    Vector2 delta;  // pixels since this pointer's last event; for OnScroll(), notches of the wheel
    Ref<SceneObject> target;  // the node that this pointer last pressed
    int clickCount = 0;       // 2 for the second click of a double click
    bool dragging = false;
    bool isLost = false;  // for OnPointerUp(): the place and time of the release are unknown
    double time = 0;      // seconds, as reported by the window, so independent of the frame rate
};

class PointerDownHandler {
  public:
    virtual ~PointerDownHandler() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
};
// The release goes to the node that received the press, wherever the pointer is by then.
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
// Enter and exit events go to the node under the pointer and to all nodes above it.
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
// A drag begins when the pointer has moved by EventSystem::dragThreshold. If another node received
// the press, that press ends there without a click.
class DragHandler {
  public:
    virtual ~DragHandler() = default;
    // The pointer was pressed; a drag may follow. Returns true if the press must not click
    // anything, for example because it stops a moving list.
    virtual bool OnMayDrag(const PointerEvent&) { return false; }
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};
class ScrollHandler {
  public:
    virtual ~ScrollHandler() = default;
    virtual void OnScroll(const PointerEvent& event) = 0;
};
// Only one node is selected at a time. It receives all keys and typed text.
class SelectHandler {
  public:
    virtual ~SelectHandler() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    virtual void OnKey(const WindowEvent&) {}
};

}  // namespace engine

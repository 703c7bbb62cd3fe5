// What all that fingers can use have in common: whether they may, and how they show it.
#pragma once

#include "engine/ui/graphic.h"
#include "engine/ui/listeners.h"
#include "engine/ui/pointer_event.h"

namespace engine {

// A node may have one widget.
class Widget : public Component, public PointerDownHandler, public PointerUpHandler {
  public:
    bool interactable = true;
    Ref<Graphic> target;  // is tinted; none: the node's own
    Color pressedColor{0.82f, 0.84f, 0.86f};
    Color disabledColor{1, 1, 1, 0.5f};
    // How large it is under a finger; tiles and cells use 0.96. An image with a lip sinks by
    // itself.
    float pressedScale = 1;

    // It may be used, and so may all groups above it.
    bool IsInteractable() const;

    // Brings what it shows in line with its fields. Comes before each frame is drawn.
    virtual void Show();

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    // Whoever overrides these calls them too.
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Widget, (Component),
                         (interactable, target, pressedColor, disabledColor, pressedScale), (), ())

  protected:
    bool IsPressed() const { return isPressed_; }

  private:
    void ShowPress(Graphic& shown);

    bool isPressed_ = false;
    float pressed_ = 0;  // 1 once it is all the way down
    double pressShown_ = 0;
};

}  // namespace engine

// The base class of everything that the player operates, such as buttons and sliders.
#pragma once

#include "engine/ui/graphic.h"
#include "engine/ui/listeners.h"
#include "engine/ui/pointer_event.h"

namespace engine {

// A node can have only one widget.
class Widget : public Component, public PointerDownHandler, public PointerUpHandler {
  public:
    bool interactable = true;
    Ref<Graphic> target;  // the graphic that is tinted to show the state; null: the node's own
    Color pressedColor{0.82f, 0.84f, 0.86f};
    Color disabledColor{1, 1, 1, 0.5f};
    // The size while pressed, compared to the normal size. Tiles and cells use 0.96.
    float pressedScale = 1;

    // Returns whether this widget and all canvas groups above it are interactable.
    bool IsInteractable() const;

    // Updates the appearance from the fields. Called in each frame, before drawing.
    virtual void Show();

    // Overrides must call the base method.
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Widget, (Component),
                         (interactable, target, pressedColor, disabledColor, pressedScale), (), ())

  protected:
    bool IsPressed() const { return isPressed_; }

  private:
    void ShowPress(Graphic& shown);

    bool isPressed_ = false;
    float pressed_ = 0;      // progress of the press animation, 0 to 1
    double pressShown_ = 0;  // time of the last update of pressed_
};

}  // namespace engine

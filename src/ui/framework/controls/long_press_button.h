// A button that shows something only while the player holds it, such as an explanation. The panel
// sets the two functions.
#pragma once

#include <functional>

#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

class LongPressButton : public engine::Component,
                        public engine::PointerDownHandler,
                        public engine::PointerUpHandler,
                        public engine::PointerExitHandler {
  public:
    std::function<void()> onLongPress, onLongPressRelease;

    void OnPointerDown(const engine::PointerEvent&) override {
        isPressed_ = true;
        if (onLongPress) onLongPress();
    }
    void OnPointerUp(const engine::PointerEvent&) override { Release(); }
    void OnPointerExit(const engine::PointerEvent&) override { Release(); }
    BOOST_DESCRIBE_CLASS(LongPressButton, (engine::Component), (), (), ())

  private:
    void Release() {
        if (std::exchange(isPressed_, false) && onLongPressRelease) onLongPressRelease();
    }

    bool isPressed_ = false;
};

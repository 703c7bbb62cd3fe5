// Input events of the window. They are sent before the frame that reacts to them. The input module
// turns them into clicks, drags and typing.
#pragma once

#include <string>

#include "engine/scene/math.h"
#include "engine/tasks/life.h"

namespace engine {

struct WindowEvent {
    enum class Kind { Down, Move, Up, Wheel, KeyDown, KeyUp, Text, FocusGained, FocusLost };

    Kind kind;
    // true: a touch, whose number is `pointerId`. Each touch gets the lowest free number, from 0.
    // false: the mouse with its primary button.
    bool touch = false;
    int pointerId = 0;
    Vector2 position;  // pixels from the bottom left corner; for Wheel, the distance turned
    std::string text;  // the name of the key ("1", "Return", "Backspace") or the typed characters
    double time = 0;   // seconds, only to compare with other events
};

Signal<const WindowEvent&>& WindowEvents();

}  // namespace engine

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
    // Touches are numbered from 0: each gets the lowest number that is free. Without touch, pointer
    // events come from the primary mouse button.
    bool touch = false;
    int finger = 0;
    Vector2 position;  // pixels from the bottom left corner; for Wheel, the distance turned
    std::string text;  // the name of the key ("1", "Return", "Backspace") or the typed characters
    double time = 0;   // seconds, only to compare with other events
};

Signal<const WindowEvent&>& WindowEvents();

}  // namespace engine

// What the player does at the window, one after another, before the frame that answers it. The
// input module listens and makes clicks, drags and typing of it.
#pragma once

#include <string>

#include "engine/scene/math.h"
#include "engine/tasks/life.h"

namespace engine {

struct WindowEvent {
    enum class Kind { Down, Move, Up, Wheel, KeyDown, KeyUp, Text, FocusGained, FocusLost };

    Kind kind;
    // Of the mouse's primary button, or of a finger: counted from 0, the lowest number that is free
    // when it comes down.
    bool touch = false;
    int finger = 0;
    Vector2 position;  // pixels from the bottom left corner; of a wheel, how far it turned
    std::string text;  // the key's name ("1", "Return", "Backspace") or the letters typed
    double time = 0;   // seconds, to be compared with those of other events
};

Signal<const WindowEvent&>& WindowEvents();

}  // namespace engine

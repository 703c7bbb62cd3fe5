// Touch, mouse and keyboard input. Real input comes from the window. Tests and tools simulate it
// with the functions below, and the next frame handles it:
//
//   Input::Tap({270, 480});
//   Step(1 / 60.0);
//
// Game code can also read the state in the current frame. The first touch also counts as the mouse.
#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/window_event.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended };

struct Touch {
    int pointerId;
    Vector2 position;
    TouchPhase phase;
};

class Input {
  public:
    static constexpr int Mouse = -1;  // the value of `pointerId` for the mouse

    static void Down(Vector2 position, int pointerId = 0);
    static void Move(Vector2 position, int pointerId = 0);
    static void Up(Vector2 position, int pointerId = 0);
    static void Tap(Vector2 position, int pointerId = 0);
    static void Wheel(Vector2 turned);        // in notches of the mouse wheel
    static void Press(std::string_view key);  // presses and releases the key
    static void Type(std::string_view text);

    static Vector2 MousePosition();
    static bool MouseWentDown();  // whether the primary button was pressed in this frame
    static bool MouseIsDown();
    // Returns the current touches and those that ended in this frame.
    static const std::vector<Touch>& Touches();
    static bool KeyWentDown(std::string_view key);  // such as "1", "Return" or "Escape"
    static bool KeyIsDown(std::string_view key);

    // Returns a signal that passes on the events of the window. Its listeners are called at the
    // start of the next frame, when the functions above already return the new state.
    static Signal<const WindowEvent&>& Events();
};

}  // namespace engine

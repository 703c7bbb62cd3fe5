// What fingers, mouse and keys do. The window reports it as window events; the functions here do
// the same for tests and tools, and the next frame answers.
//
//   Input::Tap({270, 480});
//   Step(1 / 60.0);
//
// Game code may also ask for the state of the frame. A finger counts as the mouse too.
#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/window_event.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended };

struct Touch {
    int finger;
    Vector2 position;
    TouchPhase phase;
};

class Input {
  public:
    static constexpr int Mouse = -1;  // instead of a finger

    static void Down(Vector2 position, int finger = 0);
    static void Move(Vector2 position, int finger = 0);
    static void Up(Vector2 position, int finger = 0);
    static void Tap(Vector2 position, int finger = 0);
    static void Wheel(Vector2 turned);
    static void Press(std::string_view key);  // and let go
    static void Type(std::string_view text);

    static Vector2 MousePosition();
    static bool MouseWentDown();  // the primary button, in this frame
    static bool MouseWentUp();
    static bool MouseIsDown();
    // Those that are on the screen, and those that left it in this frame.
    static const std::vector<Touch>& Touches();
    static bool KeyWentDown(std::string_view key);  // "1", "Return", "Escape"
    static bool KeyIsDown(std::string_view key);

    // Each event at the beginning of the frame that answers it, after the state above took it in.
    static Signal<const WindowEvent&>& Events();
};

}  // namespace engine

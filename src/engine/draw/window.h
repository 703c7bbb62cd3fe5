// Runs the game in a window, in real time.
#pragma once

#include <string>

namespace engine {

struct WindowOptions {
    std::string title;
    int width = 540, height = 960;
};

// Runs frames until the application quits, for example because the player closes the window.
// Returns an empty string, or the reason why there is no window.
std::string RunInWindow(const WindowOptions& options);

}  // namespace engine

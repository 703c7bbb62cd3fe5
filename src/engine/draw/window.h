// The game on a real screen, in real time.
#pragma once

#include <string>

namespace engine {

struct WindowOptions {
    std::string title;
    int width = 540, height = 960;
};

// Shows frames until the application quits, as it does when the window is closed. Returns what
// prevents it, as a sentence, or nothing when all went well.
std::string RunInWindow(const WindowOptions& options);

}  // namespace engine

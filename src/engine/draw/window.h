// Runs the game in a window, in real time.
#pragma once

#include <string>

namespace engine {

class Texture;

struct WindowOptions {
    std::string title;
    int width = 540, height = 960;
};

// Runs frames until the application quits, for example because the player closes the window.
// Returns an empty string, or the reason why there is no window.
std::string RunInWindow(const WindowOptions& options);

// Sets the icon that the desktop shows for the window, for example in its task bar. Does nothing if
// there is no window.
void SetWindowIcon(const Texture& image);

}  // namespace engine

// The end of the program, and the device's network, browser and clipboard.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/tasks/life.h"

namespace engine {

enum class Reachability { None, Carrier, LocalNetwork };

class Application {
  public:
    // Ends the program after this frame, as closing the window does.
    static void Quit();
    static bool IsQuitting();
    // Quit() calls the handler once, before anything is destroyed. Exceptions are logged.
    static void OnQuit(const Life& owner, std::function<void()> handler);

    // Returns how the device is connected to the internet. Tests and games with a local server can
    // replace the result with SetInternetReachability().
    static Reachability InternetReachability();
    static void SetInternetReachability(std::optional<Reachability> known);

    // Opens an http or https address in the user's browser. Returns whether this succeeded.
    static bool OpenUrl(const std::string& url);

    // Without a window, the clipboard is not shared with other programs. SetClipboard() returns the
    // error, or an empty string.
    static std::string SetClipboard(const std::string& text);
    static std::string Clipboard();
};

}  // namespace engine

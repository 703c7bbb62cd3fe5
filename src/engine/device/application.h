// What the device does for the program as a whole.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/tasks/life.h"

namespace engine {

enum class Reachability { None, Carrier, LocalNetwork };

class Application {
  public:
    // Ends the program after this frame; the window does the same when it is closed.
    static void Quit();
    static bool IsQuitting();
    // Called once, before anything ends. A handler that fails keeps no other from its work.
    static void OnQuit(const Life& owner, std::function<void()> handler);

    // Whether there is a way to the internet. Tests and a server on this machine say so themselves.
    static Reachability InternetReachability();
    static void SetInternetReachability(std::optional<Reachability> known);

    // In the user's browser; web addresses only. Whether one was found.
    static bool OpenUrl(const std::string& url);

    // Without a window the clipboard is the program's own. The error, empty if it went well.
    static std::string SetClipboard(const std::string& text);
    static std::string Clipboard();
};

}  // namespace engine

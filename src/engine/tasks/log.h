// Writes log lines to the terminal and sends them to listeners.
#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>

#include "engine/tasks/life.h"

namespace engine {

enum class LogLevel { Info, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string_view tag;
    std::string_view text;
};

// The tag names the module. It is printed in brackets: "warning [Match] no row 5".
class Log {
  public:
    template <class... Args>
    static void Info(std::string_view tag, fmt::format_string<Args...> text, Args&&... args) {
        Write(LogLevel::Info, tag, fmt::format(text, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Warning(std::string_view tag, fmt::format_string<Args...> text, Args&&... args) {
        Write(LogLevel::Warning, tag, fmt::format(text, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Error(std::string_view tag, fmt::format_string<Args...> text, Args&&... args) {
        Write(LogLevel::Error, tag, fmt::format(text, std::forward<Args>(args)...));
    }

    // Can be called from any thread, but listeners only receive lines of the main thread.
    static void Write(LogLevel level, std::string_view tag, std::string_view text);

    // Logs the exception that is being handled as an error that begins with `where`. Call this
    // inside a catch block.
    static void Exception(std::string_view tag, std::string_view where);

    static Subscription Listen(std::function<void(const LogLine&)> listener);
    // Sets the lowest level that is printed to the terminal. Listeners receive all levels.
    static void SetTerminalLevel(LogLevel lowest);
    // Removes a secret, such as a key in a URL, from all later lines. There can be only one: this
    // call replaces the previous secret.
    static void Hide(std::string secret);
};

// Calls a hook or handler and logs any exception, so that a failure does not affect others. Returns
// whether it succeeded.
template <class Function>
bool CallAndLogErrors(std::string_view tag, std::string_view where, Function&& function) {
    try {
        std::forward<Function>(function)();
        return true;
    } catch (...) {
        Log::Exception(tag, where);
        return false;
    }
}

}  // namespace engine

// Where the program says what happens: to the terminal, and to whoever listens.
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

// The tag names the speaker and is printed in brackets: Log::Warning("Match", "no row {}", id).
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

    // May be called from any thread; listeners hear lines of the main thread only.
    static void Write(LogLevel level, std::string_view tag, std::string_view text);

    // Inside a catch block: says what was thrown, and in what.
    static void Exception(std::string_view tag, std::string_view where);

    static Subscription Listen(std::function<void(const LogLine&)> listener);
    // What reaches the terminal; listeners hear everything.
    static void SetTerminalLevel(LogLevel least);
    // No line shows it from now on, such as a key that is part of an address.
    static void Hide(std::string secret);
};

// Calls a hook or handler whose failure must not touch others: what escapes it is logged. Whether
// it went well.
template <class Function>
bool Guarded(std::string_view tag, std::string_view where, Function&& function) {
    try {
        std::forward<Function>(function)();
        return true;
    } catch (...) {
        Log::Exception(tag, where);
        return false;
    }
}

}  // namespace engine

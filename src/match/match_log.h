// Logs details of a match for debugging, such as each hit and why a robot chose a shot. Nothing is
// formatted or logged unless showGameLog is true.
#pragma once

#include <concepts>

#include "engine/tasks/log.h"
#include "match/fix/fix64_3.h"

// Lets log messages contain Fix64 and Fix64_3, printed with their ToString().
template <class T>
requires(std::same_as<T, Fix64> || std::same_as<T, Fix64_3>) struct fmt::formatter<T>
    : fmt::formatter<std::string> {
    auto format(const T& value, fmt::format_context& context) const {
        return fmt::formatter<std::string>::format(value.ToString(), context);
    }
};

struct RVGameLog {
    static inline bool showGameLog = false;

    template <class... Args>
    static void Log(fmt::format_string<Args...> text, Args&&... args) {
        if (showGameLog) engine::Log::Info("Match", text, std::forward<Args>(args)...);
    }
};

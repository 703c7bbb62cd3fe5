// What developers may want to read about a match: who hits what, and why a robot chose it. Silent
// until somebody asks for it; nothing is formatted before.
#pragma once

#include <concepts>

#include "engine/tasks/log.h"
#include "match/fix/fix64_3.h"

// Numbers and points of the match print as they say themselves.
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

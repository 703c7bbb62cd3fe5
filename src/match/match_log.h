// What developers may want to read about a match: who hits what, and why a robot chose it. Silent
// until somebody asks for it; nothing is formatted before.
#pragma once

#include "engine/tasks/log.h"

struct RVGameLog {
    static inline bool showGameLog = false;

    template <class... Args>
    static void Log(fmt::format_string<Args...> text, Args&&... args) {
        if (showGameLog) engine::Log::Info("Match", text, std::forward<Args>(args)...);
    }
};

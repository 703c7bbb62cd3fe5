// Writes log lines that show the source, the thread and the time, with colour tags. Helps to find
// errors that depend on the order of events.
#pragma once

#include <string_view>

struct DebugLog {
    static void Log(std::string_view cla, std::string_view msg);
};

// Log lines for finding errors in the order of events. They show the source, the thread and the
// time, with colour tags.
#pragma once

#include <string_view>

struct DebugLog {
    static void Log(std::string_view cla, std::string_view msg);
};

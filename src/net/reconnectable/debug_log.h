// Lines for hunting down who did what when: their speaker, the thread and the time of day stand out
// in a console that knows colours.
#pragma once

#include <string_view>

struct DebugLog {
    static void Log(std::string_view cla, std::string_view msg);
};

/*
 * Prints one line per call, with the local time and a number for the calling thread, given in the
 * order of first calls.
 */
#include "net/reconnectable/debug_log.h"

#include <atomic>
#include <ctime>

#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

void DebugLog::Log(std::string_view cla, std::string_view msg) {
    static std::atomic<int> threads = 0;
    thread_local const int thread = ++threads;
    const std::int64_t now = engine::Clock::UtcMilliseconds();
    const std::time_t seconds = now / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    // Seven digits, so 42 ms becomes .0420000; a full second gets no fraction at all.
    const std::string fraction = now % 1000 ? fmt::format(".{:03}0000", now % 1000) : "";
    engine::Log::Info("Debug",
                      "<color=yellow>[{}]</color><color=green>[T-{:03}]</color>"
                      "<color=red>[{:02}:{:02}:{:02}{}]</color> {}",
                      cla, thread, local.tm_hour, local.tm_min, local.tm_sec, fraction, msg);
}

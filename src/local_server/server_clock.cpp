#include "local_server/server_clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

namespace server {
namespace {

constexpr std::int64_t SecondsPerDay = 86400;

// How many seconds ServerTime() is ahead of the machine's clock. Always a number of whole days.
std::atomic<std::int64_t> secondsAhead = 0;
std::atomic<std::int64_t> simulatedTime = 0;  // 0: none

std::int64_t UtcOffset(std::time_t time) {
    std::tm local{};
    localtime_r(&time, &local);
    return local.tm_gmtoff;
}

// Returns when this day begins by the machine's clock. mktime() takes daylight saving time into
// account.
std::int64_t StartOf(std::int64_t day) {
    std::tm midnight{.tm_mday = static_cast<int>(day) + 1, .tm_year = 70, .tm_isdst = -1};
    return std::mktime(&midnight) - secondsAhead;
}

}  // namespace

std::int64_t MachineTime() {
    using namespace std::chrono;
    if (const std::int64_t simulated = simulatedTime) return simulated;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

void SetMachineTime(std::int64_t now) {
    simulatedTime = now;
}

std::int64_t ServerTime() {
    return MachineTime() + secondsAhead;
}

std::int64_t DayOf(std::int64_t time) {
    return (time + UtcOffset(time)) / SecondsPerDay;
}

// Day 0, the first of January 1970, was a Thursday. Weeks begin on Monday.
std::int64_t WeekOf(std::int64_t time) {
    return (DayOf(time) + 3) / 7;
}

std::int64_t NextDayStart() {
    return StartOf(DayOf(ServerTime()) + 1);
}

std::int64_t NextWeekStart() {
    return StartOf((WeekOf(ServerTime()) + 1) * 7 - 3);
}

std::int64_t CorrectClock(std::int64_t lastDay, std::int64_t daysAhead) {
    const std::int64_t daysBack = lastDay - DayOf(MachineTime());
    if (daysBack <= 1)
        daysAhead = 0;
    else if (daysBack > daysAhead + 1)
        daysAhead = daysBack;
    secondsAhead = daysAhead * SecondsPerDay;
    return daysAhead;
}

}  // namespace server

// Formats durations for the player.
#pragma once

#include <cstdint>
#include <string>

struct TimeHelper {
    // Returns a duration in days, hours and minutes: 01天02时03分 if `isStander` is true, otherwise
    // 01:02:03.
    static std::string TimeSeconds2DayHourMinStr(std::int64_t totalSeconds, bool isStander);
};

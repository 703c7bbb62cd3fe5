// How long something takes or lasts, in the words of the game.
#pragma once

#include <cstdint>
#include <string>

struct TimeHelper {
    // 01天02时03分, or 01:02:03 without the units.
    static std::string TimeSeconds2DayHourMinStr(std::int64_t totalSeconds, bool isStander);
};

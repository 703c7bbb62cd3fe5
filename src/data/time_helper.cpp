/*
 * Splits a duration into days, hours and minutes, dropping leftover seconds: 93,780 seconds give
 * 1, 2 and 3.
 */
#include "data/time_helper.h"

#include <fmt/format.h>

#include <algorithm>

std::string TimeHelper::TimeSeconds2DayHourMinStr(std::int64_t totalSeconds, bool isStander) {
    // Negative durations count as 0.
    const std::int64_t minutes = std::max<std::int64_t>(totalSeconds, 0) / 60;
    return fmt::format(fmt::runtime(isStander ? "{:02}天{:02}时{:02}分" : "{:02}:{:02}:{:02}"),
                       minutes / 60 / 24, minutes / 60 % 24, minutes % 60);
}

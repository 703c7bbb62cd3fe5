/*
 * Converts between Unix seconds and the local calendar, and splits durations into units by
 * division and remainder.
 */
#include "core/utils/time_util.h"

#include <fmt/format.h>

#include "engine/tasks/clock.h"

namespace {

std::tm Local(std::int64_t unixSeconds) {
    const std::time_t time = unixSeconds;
    std::tm local{};
    // Fills the caller's own struct, whereas localtime() returns shared static memory.
    localtime_r(&time, &local);
    return local;
}

}  // namespace

std::int64_t TimeUtil::Stamp_NowDateTime() {
    return engine::Clock::UtcMilliseconds() / 1000;
}

std::int64_t TimeUtil::Stamp_TimeToStamp(std::tm local) {
    local.tm_isdst = -1;  // -1: mktime() decides whether this is daylight saving time
    return std::mktime(&local);
}

std::int64_t TimeUtil::Stamp_Today_23_59_59() {
    // Goes through calendar fields instead of adding seconds, so the result also holds on days
    // when the clock changes and the day is not 24 hours long.
    std::tm today = Local(Stamp_NowDateTime());
    today.tm_hour = 23;
    today.tm_min = today.tm_sec = 59;
    return Stamp_TimeToStamp(today);
}

std::string TimeUtil::ConvertTimeSecondToMinuteColonSecond(int seconds) {
    // Minutes are not wrapped into hours: 3661 gives "61:01".
    return fmt::format("{:02}:{:02}", seconds / OneM, seconds % OneM);
}

std::string TimeUtil::ConvertTimeSecondToHourMinuteSecond(int seconds) {
    return fmt::format("{:02}:{:02}:{:02}", seconds / OneH, seconds % OneH / OneM, seconds % OneM);
}

std::string TimeUtil::ConvertTimeSecondToDayHourMinuteSecond(std::int64_t seconds) {
    if (seconds < OneDay) return ConvertTimeSecondToHourMinuteSecond(static_cast<int>(seconds));
    // For 90061: 1 day, then 3661 / 3600 = 1 hour, 61 / 60 = 1 minute and 1 second.
    return fmt::format("{:02}天:{:02}时:{:02}分:{:02}秒", seconds / OneDay, seconds % OneDay / OneH,
                       seconds % OneH / OneM, seconds % OneM);
}

std::string TimeUtil::GetDateString(std::int64_t unixSeconds, std::string_view separator) {
    const std::tm date = Local(unixSeconds);
    // tm_year counts from 1900 and tm_mon from 0, so March 2024 is stored as 124 and 2.
    return fmt::format("{:04}{}{:02}{}{:02}", date.tm_year + 1900, separator, date.tm_mon + 1,
                       separator, date.tm_mday);
}

std::string TimeUtil::GetLeftTimeString(std::int64_t left) {
    if (left < 1) return "00:00:00";
    std::string text;
    // Each test uses the whole time, so zero units after a larger one stay: 86405 gives 1天0时0分5秒.
    if (left >= OneDay) text += fmt::format("{}天", left / OneDay);
    if (left >= OneH) text += fmt::format("{}时", left % OneDay / OneH);
    if (left >= OneM) text += fmt::format("{}分", left % OneH / OneM);
    return text + fmt::format("{}秒", left % OneM);
}

// The device's Unix time, and functions that format times. Dates are in the device's time zone.
#pragma once

#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>

struct TimeUtil {
    static constexpr int OneM = 60, OneH = 3600, OneDay = 86400;

    static std::int64_t Stamp_NowDateTime();
    static std::int64_t Stamp_TimeToStamp(std::tm local);
    static std::int64_t Stamp_Today_23_59_59();

    static std::string ConvertTimeSecondToMinuteColonSecond(int seconds);  // for example "59:59"
    static std::string ConvertTimeSecondToHourMinuteSecond(int seconds);   // for example "01:02:05"
    // Returns a string such as 01天:01时:01分:01秒, or 23:59:59 for less than a day.
    static std::string ConvertTimeSecondToDayHourMinuteSecond(std::int64_t seconds);
    // Returns the remaining time, for example 1天2时3分4秒, or 5秒 if less than a minute is left.
    // Returns 00:00:00 if no time is left.
    static std::string GetLeftTimeString(std::int64_t left);
    static std::string GetDateString(std::int64_t unixSeconds, std::string_view separator);
};

/*
 * Turns the times of a user profile into local date texts; a negative time gives an empty string.
 */
#include "sdk/account/user_profile.h"

#include <fmt/chrono.h>

namespace sdk {
namespace {

constexpr std::int64_t Day = 24 * 60 * 60;

// Returns an empty string if the year is out of range.
std::string LocalDate(std::int64_t seconds, const char* pattern) {
    const std::time_t time = seconds;
    std::tm date{};
    return localtime_r(&time, &date) ? fmt::format(fmt::runtime(pattern), date) : "";
}

}  // namespace

// The profile holds only the time of the deletion, so the day of the request is counted back from
// it: 16 * 86,400 = 1,382,400 seconds earlier.
std::string UserProfile::StartDate() const {
    return Deadline < 0 ? "" : LocalDate(Deadline - 16 * Day, "{:%Y-%m-%d}");
}
std::string UserProfile::DeadlineDate() const {
    return Deadline < 0 ? "" : LocalDate(Deadline, "{:%Y-%m-%d}");
}
std::string UserProfile::BanDate() const {
    return UnblockedAt < 0 ? "" : LocalDate(UnblockedAt, "{:%Y-%m-%d %H:%M:%S}");
}

}  // namespace sdk

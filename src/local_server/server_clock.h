// The clock of the game's rules. It counts days and weeks as the client does: days begin at local
// midnight, weeks on Monday.
#pragma once

#include <cstdint>

namespace server {

// All times are Unix times, in seconds.
std::int64_t MachineTime();
std::int64_t ServerTime();  // the machine's time, plus the days from CorrectClock()

// Return the number of the day or week that contains this time.
std::int64_t DayOf(std::int64_t time);
std::int64_t WeekOf(std::int64_t time);
// Return when the next day or week begins, by the machine's clock, because the client compares it
// with that clock.
std::int64_t NextDayStart();
std::int64_t NextWeekStart();

// Corrects ServerTime() for a player who has last played on this day. If the machine's clock has
// been set back by more than a day since then, ServerTime() continues from that day. Otherwise,
// timers would stand still until that day comes again. One day back is accepted, because a player
// who travels west can have the same day twice.
//
// Takes and returns the number of days that ServerTime() is ahead. The caller saves it with the
// account, so that days also pass while the game is not running.
std::int64_t CorrectClock(std::int64_t lastDay, std::int64_t daysAhead);

}  // namespace server

// The clock of the game's rules. It counts days and weeks as the client does: days begin at local
// midnight, weeks on Monday.
#pragma once

#include <cstdint>

namespace server {

// All times are Unix times, in seconds.
std::int64_t MachineTime();
// Sets the time that MachineTime() returns from now on, so that tools can repeat a run. 0: the time
// of the machine's clock.
void SetMachineTime(std::int64_t now);
// Returns the machine's time, corrected by CorrectClock().
std::int64_t ServerTime();

// Return the number of the day or week that contains this time.
std::int64_t DayOf(std::int64_t time);
std::int64_t WeekOf(std::int64_t time);
// Return when the next day or week begins. This is a time of MachineTime(), because the client
// compares it with the clock of the machine.
std::int64_t NextDayStart();
std::int64_t NextWeekStart();

// Corrects ServerTime() if the machine's clock has been set back. `lastDay` is the latest day on
// which the player has played. If the clock shows an earlier day, ServerTime() continues from
// lastDay. Otherwise, all timers would stand still until that day comes again. A difference of one
// day is accepted, because a player who travels west can have the same day twice.
//
// `daysAhead` is the number of days that ServerTime() is ahead of the machine's clock. Returns the
// new number. The caller saves it with the account, so that days also pass while the game is not
// running.
std::int64_t CorrectClock(std::int64_t lastDay, std::int64_t daysAhead);

}  // namespace server

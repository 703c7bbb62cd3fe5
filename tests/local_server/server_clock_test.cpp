/*
 * Checks where days and weeks begin, and when the server's date runs ahead of the machine's clock.
 * CorrectClock takes the last played day and the current lead in days, and returns the new lead.
 * Loading a PlayerAccount and calling ResetOnNewDay adjust the same clock from the account's last
 * day. The lead is shared by the whole process, so the tests that change it have to end with the
 * machine's date.
 */
#include "local_server/server_clock.h"

#include <gtest/gtest.h>

#include <ctime>

#include "gameserver/player.pb.h"
#include "local_server/player_account.h"
#include "support/temporary_folder.h"

using server::PlayerAccount;

namespace {

std::int64_t LocalMidnight(int year, int month, int day) {
    // The C library counts months from 0 and years from 1900. The value -1 lets it find out itself
    // whether daylight saving time applies on that day.
    std::tm midnight{.tm_mday = day, .tm_mon = month - 1, .tm_year = year - 1900, .tm_isdst = -1};
    return std::mktime(&midnight);
}

TEST(ServerClock, DaysBeginAtLocalMidnightAndWeeksOnMonday) {
    const std::int64_t monday = LocalMidnight(2024, 7, 1), tuesday = LocalMidnight(2024, 7, 2);
    // One second before Monday's midnight is still Sunday, which belongs to the previous day and
    // the previous week.
    EXPECT_EQ(server::DayOf(monday), server::DayOf(monday - 1) + 1);
    EXPECT_EQ(server::DayOf(monday), server::DayOf(tuesday - 1));
    EXPECT_EQ(server::WeekOf(monday), server::WeekOf(monday - 1) + 1);
    EXPECT_EQ(server::WeekOf(tuesday), server::WeekOf(monday));
}

TEST(ServerClock, FollowsTheMachineClockUnlessItIsSetBackByMoreThanADay) {
    const std::int64_t today = server::DayOf(server::MachineTime());
    // A last day up to one day ahead of the machine cancels the lead. Further ahead, the lead
    // stays, and it grows only if the last day is more than one day after the server's date: with
    // a lead of 365, day 366 changes nothing, but day 367 raises the lead to 367.
    struct {
        std::int64_t lastDay, daysAhead, expected;
    } const cases[] = {
        {today - 3, 0, 0},       {today + 1, 0, 0},       {today + 1, 365, 0},
        {today + 365, 0, 365},   {today + 300, 365, 365}, {today + 366, 365, 365},
        {today + 367, 365, 367},
    };
    for (const auto& [lastDay, daysAhead, expected] : cases) {
        EXPECT_EQ(server::CorrectClock(lastDay, daysAhead), expected) << lastDay - today;
        EXPECT_EQ(server::DayOf(server::ServerTime()), today + expected);
    }
    server::CorrectClock(0, 0);
}

// If the machine's clock is set back, the server's date must not go back too. Otherwise the player
// would get daily rewards twice, and timers would stop.
TEST(ServerClock, ContinuesFromTheLastPlayedDayWhenTheMachineClockIsSetBack) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account.json";
    const std::int64_t futureDay = server::DayOf(server::ServerTime()) + 365;
    {
        PlayerAccount account("content/server/game", file);
        account.progress.lastDay = futureDay;
        // The timer ends one day after the future date, so it is still running when the account is
        // loaded again.
        account.Snapshot().set_musclecd(server::ServerTime() + 366 * 86400);
        account.Save();
    }
    PlayerAccount account("content/server/game", file);
    // Loading the account was enough to move the clock to its last played day.
    EXPECT_EQ(server::DayOf(server::ServerTime()), futureDay);
    EXPECT_FALSE(account.ResetOnNewDay());
    // A day has up to 25 hours when daylight saving time ends.
    EXPECT_LE(server::NextDayStart(), std::time(nullptr) + 25 * 3600) << "by the machine's clock";
    account.RestoreStamina();
    // A timer that ends in the future is brought back to the present, so the player doesn't have
    // to wait for it.
    EXPECT_LE(account.Snapshot().musclecd(), server::ServerTime());

    account.progress.lastDay = futureDay - 1;  // simulates that the player last played yesterday
    account.Save();
    EXPECT_TRUE(PlayerAccount("content/server/game", file).ResetOnNewDay());
    // If the last played day is not in the future, the server uses the machine's date again.
    account.progress.lastDay = futureDay - 365;
    // The last played day is now the machine's date. The call drops the lead and finds no new day,
    // which also leaves the clock corrected for other tests.
    EXPECT_FALSE(account.ResetOnNewDay());
    EXPECT_EQ(server::DayOf(server::ServerTime()), futureDay - 365);
}

}  // namespace

// Plays the game like a new player, without a window and faster than real time.
#include <fmt/format.h>

#include "advice_habits.h"
#include "command.h"
#include "config/tables/level_conf.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "drive/game_tour.h"
#include "drive/local_game.h"
#include "drive/screen_monitor.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "log_tail.h"
#include "options.h"
#include "picture_sheet.h"
#include "screen_size.h"

namespace {

const char* TourUsage =
    R"(./dev tour OUT.png [OPTIONS]: plays the game as a new player does on the first evening, then as a
more advanced player. Prints what the player reaches and owns, and saves a screenshot of each stop
on one image. Fails if the player gets stuck, if panels cover each other, if one closes before it
can be read, or if a text doesn't fit, is too small or is covered by the frame of a guide; the image
also shows the first such fault.
  --seed N          random seed; each one plays differently (1)
  --size 540x1200   screen size
)";

// Drops fractions of a second and does not turn minutes into hours: 754.6 becomes " 12:34".
std::string FormatTime(double seconds) {
    const int minutes = static_cast<int>(seconds) / 60;
    return fmt::format("{:3}:{:02}", minutes, static_cast<int>(seconds) % 60);
}

// Returns how players play who read the hint on the map.
Habits HabitsByHint() {
    // The hint belongs to the best level of the player. If that level has no row or its text
    // matches no advice, the default habits apply.
    const Configs::LevelConf* const level = LevelConfManager::Get(Datas().battleLvData->BestLv());
    const dev::Advice* const hint = level ? dev::AdviceIn(level->PreviewText) : nullptr;
    return hint ? hint->followers : Habits{};
}

// Runs one tour until it is over or stuck, and returns whether it is over. In each frame the tour
// acts first, then the game advances, and then new faults are reported. The sheet and the monitor
// belong to the caller and keep their content from one tour to the next.
bool Play(GameTour tour, LocalGame& game, const ScreenMonitor& monitor, dev::PictureSheet& sheet) {
    const dev::LogTail log;
    constexpr double Frame = 1 / 60.0;
    while (!tour.IsOver() && !tour.IsStuck()) {
        if (tour.Update(Frame)) {
            fmt::print("{}  {}{}\n", FormatTime(tour.Time()), tour.Reached().name,
                       tour.Tries() > 1 ? fmt::format(", after {} matches", tour.Tries()) : "");
            // When the output goes to a file or a pipe, it is buffered, and progress would show up
            // late without this.
            std::fflush(stdout);
            sheet.AddScreen();
            // The best level may have changed since the last stop, and with it the hint that the
            // player follows.
            tour.SetHabits(HabitsByHint());
        }
        // The list of faults is compared with its length before the step. If it grows from 2 to 4,
        // the faults with the indices 2 and 3 are new and are printed below.
        const std::size_t known = monitor.Faults().size();
        game.Step(Frame);
        if (monitor.Faults().size() == known) continue;
        // Only the very first fault gets a picture, also across both tours, since they share the
        // monitor.
        if (known == 0) sheet.AddScreen();
        for (std::size_t i = known; i < monitor.Faults().size(); ++i)
            fmt::print("        {}\n", monitor.Faults()[i].ToString());
        std::fflush(stdout);
    }
    fmt::print("{}  {}\n", FormatTime(tour.Time()), DescribePlayer());
    if (tour.IsOver()) return true;
    sheet.AddScreen();
    fmt::print("The player is stuck before \"{}\", ", tour.Next().name);
    log.PrintAfter(tour.Navigator().Taps());
    return false;
}

int PlayTours(const std::string& file, int seed) {
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    // The random numbers and the clock are set before the game is created, so that its start
    // already uses them.
    engine::Random::Seed(seed);
    constexpr std::int64_t Start = 1'798'596'000;  // 30 December 2026, 10:00 in China
    engine::Clock::SetUtcMilliseconds(Start * 1000);
    LocalGame game({.seed = seed});
    const ScreenMonitor monitor;
    dev::PictureSheet sheet(8);
    bool isDone = Play(GameTour(NewPlayerTour()), game, monitor, sheet);
    // The second tour continues in the same game, but only if the first one was completed.
    if (isDone) {
        constexpr int Later = 10;
        fmt::print(
            "\nThe tower, drills and duels open later: a player who starts at level {} plays "
            "them.\n",
            Later);
        game.BeginAtLevel(Later);
        isDone = Play(GameTour(AdvancedPlayerTour()), game, monitor, sheet);
    }
    // Save() comes first in the condition, so the image is written even if the player got stuck or
    // faults were found.
    return sheet.Save(file) && isDone && monitor.Faults().empty() ? 0 : 1;
}

int Tour(const std::vector<std::string>& arguments) {
    int seed = 1;
    std::string size = "540x960";
    std::vector<std::string> words;
    const std::string error =
        dev::ReadOptions(arguments, {{"--seed", &seed}, {"--size", &size}}, &words);
    const engine::Engine engine;
    if (!error.empty() || words.size() != 1 || !dev::SetScreen(size))
        return dev::PrintUsage(error, TourUsage);
    return PlayTours(words[0], seed);
}
DEV_COMMAND("tour", "OUT.png [OPTIONS]: plays the first evening of a new player and reports faults",
            Tour);

}  // namespace

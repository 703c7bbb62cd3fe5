// Plays the game like a new player, without a window and faster than real time.
#include <fmt/format.h>

#include "command.h"
#include "drive/game_tour.h"
#include "drive/local_game.h"
#include "drive/screen_monitor.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "last_lines.h"
#include "monkey.h"
#include "options.h"
#include "picture_sheet.h"
#include "screen_size.h"

namespace {

const char* Usage =
    "./dev tour OUT.png [OPTIONS]: plays a new player's first evening with a finger, says what he\n"
    "comes to and what he has then, and keeps a picture of each stop on one sheet. Ends with an\n"
    "error where he gets stuck, or where things lay over each other or went before he could read\n"
    "them; the first of those is on the sheet, too.\n"
    "./dev tour OUT.png --wander HOURS [OPTIONS]: taps about at random for so long, in the game's\n"
    "own time; the link is dropped, requests are refused and delayed now and then. Ends with an\n"
    "error and a picture where nothing goes on any more.\n"
    "./dev tour OUT.png --wander HOURS --lies [OPTIONS]: the same while the server puts odd "
    "values\n"
    "into all that it says, and panels open and close by themselves. Nothing may bring the game\n"
    "down; it is slower, but sees more, when it is built with --preset test.\n"
    "  --seed N          another way (1)\n"
    "  --level N         who wanders begins there, with something in his purse (1)\n"
    "  --size 540x1200   of the screen\n";

std::string Clock(double seconds) {
    const int minutes = static_cast<int>(seconds) / 60;
    return fmt::format("{:3}:{:02}", minutes, static_cast<int>(seconds) % 60);
}

bool Spend(GameTour tour, LocalGame& game, const ScreenMonitor& monitor, dev::PictureSheet& sheet) {
    const dev::LastLines log;
    constexpr double Frame = 1 / 60.0;
    while (!tour.IsOver() && !tour.IsStuck()) {
        if (tour.Move(Frame)) {
            fmt::print("{}  {}{}\n", Clock(tour.Time()), tour.Reached().name,
                       tour.Tries() > 1 ? fmt::format(", after {} matches", tour.Tries()) : "");
            std::fflush(stdout);
            sheet.AddScreen();
        }
        const std::size_t known = monitor.Faults().size();
        game.Step(Frame);
        if (monitor.Faults().size() == known) continue;
        if (known == 0) sheet.AddScreen();
        for (std::size_t i = known; i < monitor.Faults().size(); ++i)
            fmt::print("        {}\n", monitor.Faults()[i].ToString());
        std::fflush(stdout);
    }
    fmt::print("{}  {}\n", Clock(tour.Time()), Possessions());
    if (tour.IsOver()) return true;
    sheet.AddScreen();
    fmt::print("stuck on the way to: {}, ", tour.Next().name);
    log.PrintAfter(tour.Finger().Taps());
    return false;
}

int SpendEvening(const std::string& file, int seed) {
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    engine::FinishWorkEveryFrame(true);
    engine::Random::Seed(seed);
    LocalGame game;
    const ScreenMonitor monitor;
    dev::PictureSheet sheet(8);
    bool isDone = Spend(GameTour(NewPlayerTour()), game, monitor, sheet);
    if (isDone) {
        constexpr int Later = 10;
        fmt::print(
            "\nThe tower, drills and duels open later: a friend who is at level {} plays them.\n",
            Later);
        game.BeginAtLevel(Later);
        isDone = Spend(GameTour(AdvancedPlayerTour()), game, monitor, sheet);
    }
    return sheet.Save(file) && isDone && monitor.Faults().empty() ? 0 : 1;
}

int Tour(const std::vector<std::string>& arguments) {
    dev::MonkeyOptions options{.hours = 0};
    std::string size = "540x960";
    std::vector<std::string> words;
    const std::string mistake = dev::ReadOptions(arguments,
                                                 {{"--wander", &options.hours},
                                                  {"--seed", &options.seed},
                                                  {"--level", &options.level},
                                                  {"--lies", &options.lies},
                                                  {"--size", &size}},
                                                 &words);
    engine::Engine engine;
    if (!mistake.empty() || words.size() != 1 || options.hours < 0 || !dev::SetScreen(size)) {
        fmt::print(stderr, "{}\n\n{}", mistake, Usage);
        return 2;
    }
    options.picture = words[0];
    return options.hours > 0 ? dev::RunMonkeyTest(options) : SpendEvening(words[0], options.seed);
}
DEV_COMMAND("tour", "OUT.png: plays a new player's first tour, or taps about with --wander", Tour);

}  // namespace

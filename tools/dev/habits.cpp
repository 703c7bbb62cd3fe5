// Measures whether opponents ask for different ways to play: how many more points players win if
// they choose the best way against each opponent than if they always play in the same way.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdio>

#include "command.h"
#include "engine/engine.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "opponents.h"
#include "options.h"

namespace {

const char* HabitsUsage =
    R"(./dev habits [OPTIONS]: prints how many of 100 points players win against each opponent in each of
twelve ways to play. Run this command after each change of an opponent's habits. A way consists of:
  +, -      smashes whenever the smash ring lights up, or never
  q, m, s   swipes quickly, medium or slowly
  c, d      plays clears, or mostly drops
So "-mc" never smashes, and plays clears with medium swipes. All ways aim at the middle. The last
columns show the best way and how many more points it wins than the way that is best on average. The
last lines show the same for all opponents. The best ways are chosen by other matches than those
whose points are printed. There are two kinds of players:
  good       waits for the shuttle
  beginner   swipes 0.3 seconds after the marks at the shuttle appear
  --mode MODE   level (the default), from level 7 on; tower, president or duel
  --level N     only this level, floor, challenge or, in duels, RobotNumericConf row
  --matches N   number of matches for each opponent, player and way (50)
)";

constexpr int FirstLevel = 7;  // earlier opponents hardly win points, or play with a guide
constexpr std::size_t WayCount = 12;

using Shares = std::array<double, WayCount>;  // the points of 100 that each way wins

struct Way {
    std::string name;
    Habits habits;
};

Way WayOf(std::size_t index) {
    constexpr std::pair<SwipeTimeType, char> Swipes[] = {
        {SwipeTimeType::Short, 'q'}, {SwipeTimeType::Middle, 'm'}, {SwipeTimeType::Long, 's'}};
    const bool smashes = index < WayCount / 2, drops = index / std::size(Swipes) % 2 == 1;
    const auto& [swipeTime, letter] = Swipes[index % std::size(Swipes)];
    return {fmt::format("{}{}{}", smashes ? '+' : '-', letter, drops ? 'd' : 'c'),
            {.aim = Habits::Aim::Middle,
             .smashes = smashes ? Habits::Smash::WhenLit : Habits::Smash::Never,
             .swipeTime = swipeTime,
             .dropShare = drops ? 80 : 0}};
}

std::size_t BestOf(const Shares& shares) {
    return static_cast<std::size_t>(std::ranges::max_element(shares) - shares.begin());
}

// The results against one opponent.
struct WayResults {
    int opponent = 0;
    Shares trials{};  // in the matches by which the best way is chosen
    Shares points{};  // in other matches
};

struct HabitsOptions {
    MatchMode mode = MatchMode::Level;
    int onlyLevel = 0, matches = 50;  // onlyLevel 0: all levels
};

// Lets a player play in all ways. Returns an error message, empty on success.
std::string PlayAllWays(const dev::Opponent& opponent, PlayStyle player,
                        const HabitsOptions& options, WayResults& results) {
    HeadlessMatch match;
    if (std::string error = dev::SetOpponent(match, options.mode, opponent); !error.empty())
        return error;
    for (std::size_t way = 0; way < WayCount; ++way) {
        dev::SetPlayer(match, player, WayOf(way).habits);
        const auto trials = dev::PlayMatches(match, 1, options.matches);
        if (!trials) return trials.error;
        const auto points = dev::PlayMatches(match, 1 + options.matches, options.matches);
        if (!points) return points.error;
        results.trials[way] = trials->Share();
        results.points[way] = points->Share();
    }
    return "";
}

void PrintShares(const std::string& name, const Shares& shares) {
    fmt::print("{:>5}", name);
    for (const double share : shares) fmt::print("{:5.0f}", share);
}

// Prints the table of one kind of players.
void PrintTable(const char* player, const std::vector<WayResults>& all) {
    Shares trials{}, points{};  // the means of all opponents
    for (const WayResults& each : all)
        for (std::size_t way = 0; way < WayCount; ++way) {
            trials[way] += each.trials[way] / static_cast<double>(all.size());
            points[way] += each.points[way] / static_cast<double>(all.size());
        }
    const std::size_t usual = BestOf(trials);
    fmt::print("{}\nlevel", player);
    for (std::size_t way = 0; way < WayCount; ++way) fmt::print("{:>5}", WayOf(way).name);
    fmt::print("  best\n");
    double adapted = 0;
    for (const WayResults& each : all) {
        const std::size_t best = BestOf(each.trials);
        adapted += each.points[best] / static_cast<double>(all.size());
        PrintShares(std::to_string(each.opponent), each.points);
        fmt::print("  {}  {:+.0f}\n", WayOf(best).name, each.points[best] - each.points[usual]);
    }
    if (all.size() > 1) {
        PrintShares("all", points);
        fmt::print(
            "\nPlayers who always play {} win {:.1f} of 100 points, those who adapt {:.1f} more.\n",
            WayOf(usual).name, points[usual], adapted - points[usual]);
    }
    fmt::print("\n");
    std::fflush(stdout);
}

// Prints the tables. Returns an error message, empty on success.
std::string MeasureHabits(const HabitsOptions& options) {
    if (std::string error = LoadContent(); !error.empty()) return error;
    const engine::Result<std::vector<dev::Opponent>> opponents = dev::OpponentsOf(options.mode);
    if (!opponents) return opponents.error;
    for (const auto& [player, name] : dev::PlayerKinds) {
        std::vector<WayResults> all;
        for (const dev::Opponent& opponent : *opponents) {
            if (options.onlyLevel ? opponent.id != options.onlyLevel
                                  : options.mode == MatchMode::Level && opponent.id < FirstLevel)
                continue;
            WayResults& results = all.emplace_back(WayResults{.opponent = opponent.id});
            if (std::string error = PlayAllWays(opponent, player, options, results); !error.empty())
                return error;
        }
        if (all.empty())
            return fmt::format("{} {} has no opponent", NameOf(options.mode), options.onlyLevel);
        PrintTable(name, all);
    }
    return "";
}

int MeasureHabits(const std::vector<std::string>& arguments) {
    HabitsOptions options;
    std::string error = dev::ReadOptions(arguments, {{"--mode", dev::ReadMode(options.mode)},
                                                     {"--level", &options.onlyLevel},
                                                     {"--matches", &options.matches}});
    if (error.empty() && options.matches < 1) error = "--matches must be at least 1";
    if (!error.empty()) return dev::PrintUsage(error, HabitsUsage);
    const engine::Engine engine;
    return dev::PrintError(MeasureHabits(options));
}
DEV_COMMAND("habits", "[OPTIONS]: measures whether opponents ask for different ways to play",
            MeasureHabits);

}  // namespace

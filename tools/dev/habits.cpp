// Measures whether opponents ask for different ways to play: how many more points and matches
// players win if they choose the best way against each opponent than if they always play in the
// same way.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <span>

#include "command.h"
#include "headless/headless_match.h"
#include "opponents.h"
#include "options.h"
#include "processes.h"

namespace {

const char* HabitsUsage =
    R"(./dev habits [OPTIONS]: prints how many of 100 points players win against each opponent in each of
twelve ways to play. Run this command after each change of an opponent's habits. A way consists of:
  +, -      smashes whenever the smash ring lights up, or never
  q, m, s   swipes quickly, medium or slowly
  c, d      plays clears, or mostly drops
So "-mc" never smashes, and plays clears with medium swipes. All ways aim at the middle. The last
columns compare the best way against this opponent with the single way that is best against all:
  best      the best way against this opponent
  points    how many more of 100 points it wins than the single way
  matches   how many of 100 matches it wins
  single    how many of 100 matches the single way wins
The last lines show the same for all opponents of a table. Bosses have tables of their own. The best
ways win most matches, or more points in as many matches. They are chosen by other matches than those
whose results are printed. There are two kinds of players:
  good       waits for the shuttle
  beginner   follows the marks at the shuttle
  --mode MODE   level (the default), from level 7 on; tower, president or duel
  --level N     only this level, floor, challenge or, in duels, RobotNumericConf row
  --matches N   number of matches for each opponent, player and way (50)
)";

// Two choices of smashing, two of shot and three of swipe make 2 * 2 * 3 = 12. WayOf() splits an
// index by these numbers, so a further choice has to change both this count and WayOf().
constexpr std::size_t WayCount = 12;

// How many of 100 points and of 100 matches a way wins. Of two ways, the greater one is better.
struct WayWins {
    // The defaulted comparison goes through the fields in the order of their declaration, so
    // matches must stay before points: 60 matches with 48 points beat 55 matches with 52 points.
    // Points only decide between ways that win equally many matches.
    double matches = 0, points = 0;

    auto operator<=>(const WayWins&) const = default;
};
using WinsOfWays = std::array<WayWins, WayCount>;

struct Way {
    std::string name;
    Habits habits;
};

// Reads the index like a number with mixed digits: the remainder by 3 chooses the swipe, the next
// digit the shot, and the upper half of the range never smashes. Index 7 is not below 6, 7 / 3 % 2
// is 0 and 7 % 3 is 1, which gives "-mc". The order of the columns in the tables follows from
// this.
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

// Of equally good ways, max_element returns the first, so a tie goes to the lower index, for
// example to a way that smashes rather than to one that never does.
std::size_t BestOf(const WinsOfWays& wins) {
    return static_cast<std::size_t>(std::ranges::max_element(wins) - wins.begin());
}

// The results against one opponent.
struct WayResults {
    int opponent = 0;
    // Kept apart from wins because the greatest of twelve noisy results is partly luck. If the
    // same matches chose the way and measured it, its lead would look too large.
    WinsOfWays trials{};  // in the matches by which the best way is chosen
    WinsOfWays wins{};    // in other matches
};

// Returns the means of all opponents.
WinsOfWays MeansOf(std::span<const WayResults> all, WinsOfWays WayResults::*wins) {
    // Starts at zero and adds each opponent's share of the mean, so every opponent weighs the
    // same. For an empty span the loop never divides, and the means stay zero.
    WinsOfWays means{};
    for (const WayResults& each : all)
        for (std::size_t way = 0; way < WayCount; ++way) {
            means[way].matches += (each.*wins)[way].matches / static_cast<double>(all.size());
            means[way].points += (each.*wins)[way].points / static_cast<double>(all.size());
        }
    return means;
}

struct HabitsOptions {
    MatchMode mode = MatchMode::Level;
    int onlyLevel = 0, matches = 50;  // onlyLevel 0: all levels
};

// Lets a player play in all ways. Returns an error message, empty on success.
std::string PlayAllWays(const dev::Opponent& opponent, PlayStyle player,
                        const HabitsOptions& options, WayResults& results) {
    results.opponent = opponent.id;
    HeadlessMatch match;
    if (std::string error = dev::SetOpponent(match, options.mode, opponent); !error.empty())
        return error;
    // The opponent is set once for the match object, while the player is set again for each way.
    // All ways get the same two ranges of matches, which makes their results comparable.
    for (std::size_t way = 0; way < WayCount; ++way) {
        dev::SetPlayer(match, player, WayOf(way).habits);
        const auto trials = dev::PlayMatches(match, 1, options.matches);
        if (!trials) return trials.error;
        // The second range starts where the first one ends: with 50 matches, the calls pass 1 and
        // 51 as the start, so no match counts both as a trial and as a result.
        const auto others = dev::PlayMatches(match, 1 + options.matches, options.matches);
        if (!others) return others.error;
        results.trials[way] = {trials->MatchShare(), trials->Share()};
        results.wins[way] = {others->MatchShare(), others->Share()};
    }
    return "";
}

// Prints how many points each way wins, and compares the best way with the best single one.
void PrintWays(const std::string& name, const WinsOfWays& wins, const std::string& bestWay,
               const WayWins& best, const WayWins& single) {
    // The widths here must agree with the heading that PrintTable() prints: five characters for
    // the level and for each way, then the four columns at the end.
    fmt::print("{:>5}", name);
    for (const WayWins& way : wins) fmt::print("{:5.0f}", way.points);
    // The difference always has a sign and can be negative, because the best way was chosen by the
    // trials: if it wins 52 points in the other matches and the single way 54, this prints -2.
    fmt::print("  {:>4}  {:+6.0f}  {:7.0f}  {:6.0f}\n", bestWay, best.points - single.points,
               best.matches, single.matches);
}

// Prints the table of one kind of players.
void PrintTable(const std::string& player, std::span<const WayResults> all) {
    // Happens for instance if no opponent in the list is a boss, or if --level names a boss and
    // the table is the one for the others.
    if (all.empty()) return;
    // Chosen anew for each table, so the single way of the beginners can differ from that of the
    // good players, and that against bosses from both.
    const std::size_t single = BestOf(MeansOf(all, &WayResults::trials));
    fmt::print("{}\nlevel", player);
    for (std::size_t way = 0; way < WayCount; ++way) fmt::print("{:>5}", WayOf(way).name);
    fmt::print("  best  points  matches  single\n");
    // The mean result of players who change their way for each opponent. It is no column of the
    // table: if the best ways against two opponents win 60 and 40 points, this becomes 50, even if
    // those are two different ways.
    WayWins adapted;
    for (const WayResults& each : all) {
        // The trials only supply the index. All numbers that are printed come from each.wins.
        const std::size_t best = BestOf(each.trials);
        adapted.matches += each.wins[best].matches / static_cast<double>(all.size());
        adapted.points += each.wins[best].points / static_cast<double>(all.size());
        PrintWays(std::to_string(each.opponent), each.wins, WayOf(best).name, each.wins[best],
                  each.wins[single]);
    }
    // With a single opponent, the means would only repeat the line above.
    if (all.size() > 1) {
        const WinsOfWays means = MeansOf(all, &WayResults::wins);
        PrintWays("all", means, "", adapted, means[single]);
        fmt::print(
            "Players who always play {} win {:.1f} of 100 points and {:.1f} of 100 matches, those "
            "who adapt {:.1f} and {:.1f} more.\n",
            WayOf(single).name, means[single].points, means[single].matches,
            adapted.points - means[single].points, adapted.matches - means[single].matches);
    }
    fmt::print("\n");
    std::fflush(stdout);
}

// Prints the tables. Returns an error message, empty on success.
std::string MeasureHabits(const HabitsOptions& options) {
    engine::Result<std::vector<dev::Opponent>> opponents =
        dev::LoadOpponents(options.mode, options.onlyLevel);
    if (!opponents) return opponents.error;
    // A level that was asked for with --level stays, even if it is below FirstHardLevel.
    if (options.mode == MatchMode::Level && !options.onlyLevel)
        std::erase_if(*opponents, [](const auto& each) { return each.id < dev::FirstHardLevel; });
    // To be counted after the easy levels are erased, because the size of the result array and the
    // indexes of the jobs depend on it.
    const std::size_t count = opponents->size();
    // Moves the bosses to the end and returns that part, while both groups keep their order. The
    // results are stored in the same order, so each table is one continuous slice of them.
    const auto bosses =
        std::ranges::stable_partition(*opponents, [](const auto& each) { return !each.isBoss; });
    // Holds one block of count results for each kind of player. Job i belongs to player i / count
    // and opponent i % count: with 30 opponents, job 34 is the second kind of player against the
    // fifth opponent. Each job writes only its own element.
    const dev::SharedArray<WayResults> all(std::size(dev::PlayerKinds) * count);
    const std::string error = dev::MeasureInProcesses(all.Items().size(), [&](std::size_t i) {
        return PlayAllWays((*opponents)[i % count], dev::PlayerKinds[i / count].first, options,
                           all[i]);
    });
    if (!error.empty()) return error;
    for (std::size_t player = 0; player < std::size(dev::PlayerKinds); ++player) {
        const std::string name = dev::PlayerKinds[player].second;
        // The block of one kind of player: first() cuts off the bosses at its end, and last()
        // takes just them.
        const auto results = all.Items().subspan(player * count, count);
        PrintTable(name, results.first(count - bosses.size()));
        PrintTable(name + ", bosses", results.last(bosses.size()));
    }
    return "";
}

int MeasureHabits(const std::vector<std::string>& arguments) {
    HabitsOptions options;
    std::string error = dev::ReadOptions(arguments, {{"--mode", dev::ReadMode(options.mode)},
                                                     {"--level", &options.onlyLevel},
                                                     {"--matches", &options.matches}});
    // Without matches there would be no shares to compare. An error of ReadOptions() takes
    // precedence over this one.
    if (error.empty() && options.matches < 1) error = "--matches must be at least 1";
    if (!error.empty()) return dev::PrintUsage(error, HabitsUsage);
    return dev::PrintError(MeasureHabits(options));
}
DEV_COMMAND("habits", "[OPTIONS]: measures whether opponents ask for different ways to play",
            MeasureHabits);

}  // namespace

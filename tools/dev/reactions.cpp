// Measures how much slower reactions cost players who play as the map recommends.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <span>

#include "advice_habits.h"
#include "command.h"
#include "config/tables/level_conf.h"
#include "engine/engine.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "opponents.h"
#include "options.h"
#include "processes.h"

namespace {

const char* ReactionsUsage =
    R"(./dev reactions [OPTIONS]: prints how many of 100 matches beginners win who play as the map recommends,
by the seconds from the arrow at the shuttle to the start of their swipe. They don't swipe at 4 of 100
shuttles, because people overlook some. The column "lost" shows how many points they lose in a match, on
average over all reactions but the slowest. The last lines contain the means of all levels with the same
hint. Run this command after each change of the balance, or of when swipes count.
  --level N     only this level (from level 7 on)
  --power N     percentage of the usual power that the players have (100)
  --matches N   number of matches for each level and reaction (100)
)";

constexpr float Reactions[] = {0.2f, 0.3f, 0.4f, 0.45f, 0.5f, 0.6f};

struct HintedResults {
    std::array<double, std::size(Reactions)> wins{};  // of 100 matches, for each reaction
    double lostPoints = 0;                            // in a match, without the slowest reaction
};

struct HintedLevel {
    dev::Opponent opponent;
    const dev::Advice* hint = nullptr;
};

// Returns the levels whose hints say how to play.
engine::Result<std::vector<HintedLevel>> LoadHintedLevels(int onlyLevel) {
    const auto opponents = dev::LoadOpponents(MatchMode::Level, onlyLevel);
    if (!opponents) return {{}, opponents.error};
    const engine::Engine engine;
    if (std::string error = LoadContent(); !error.empty()) return {{}, error};
    std::vector<HintedLevel> levels;
    for (const dev::Opponent& each : *opponents) {
        const dev::Advice* const hint = dev::AdviceIn(LevelConfManager::Get(each.id)->PreviewText);
        if (hint && each.id >= dev::FirstHardLevel) levels.push_back({each, hint});
    }
    if (levels.empty()) return {{}, fmt::format("level {} has no hint to follow", onlyLevel)};
    return {levels, ""};
}

// Lets beginners with all reactions follow the hint. Returns an error message, empty on success.
std::string PlayWithReactions(const HintedLevel& level, int matches, HintedResults& results) {
    HeadlessMatch match;
    if (std::string error = dev::SetOpponent(match, MatchMode::Level, level.opponent);
        !error.empty())
        return error;
    dev::SetPlayer(match, PlayStyle::Follows, level.hint->followers);
    match.habits.missShare = 4;  // people overlook a shuttle now and then
    constexpr std::size_t Slowest = std::size(Reactions) - 1;
    for (std::size_t i = 0; i <= Slowest; ++i) {
        match.habits.reaction = Reactions[i];
        const auto points = dev::PlayMatches(match, 1, matches);
        if (!points) return points.error;
        results.wins[i] = points->MatchShare();
        if (i < Slowest)
            results.lostPoints += static_cast<double>(points->lost) / matches / Slowest;
    }
    return "";
}

void PrintResults(std::string_view name, const HintedResults& results, std::string_view hint) {
    fmt::print("{:6}", name);
    for (const double each : results.wins) fmt::print("{:6.0f}", each);
    fmt::print("{:6.1f}  {}\n", results.lostPoints, hint);
}

// Prints the mean and the lowest results of all levels with the same hint.
void PrintHints(const std::vector<HintedLevel>& levels, std::span<const HintedResults> results) {
    std::vector<const dev::Advice*> printed;
    for (const HintedLevel& level : levels) {
        if (std::ranges::count(printed, level.hint)) continue;
        printed.push_back(level.hint);
        HintedResults means, lowest{.lostPoints = 100};
        lowest.wins.fill(100);
        const auto count =
            static_cast<double>(std::ranges::count(levels, level.hint, &HintedLevel::hint));
        for (std::size_t i = 0; i < levels.size(); ++i) {
            if (levels[i].hint != level.hint) continue;
            for (std::size_t k = 0; k < std::size(Reactions); ++k) {
                means.wins[k] += results[i].wins[k] / count;
                lowest.wins[k] = std::min(lowest.wins[k], results[i].wins[k]);
            }
            means.lostPoints += results[i].lostPoints / count;
            lowest.lostPoints = std::min(lowest.lostPoints, results[i].lostPoints);
        }
        PrintResults("mean", means, level.hint->phrases.front());
        PrintResults("least", lowest, "");
    }
}

std::string MeasureReactions(int onlyLevel, int power, int matches) {
    engine::Result<std::vector<HintedLevel>> levels = LoadHintedLevels(onlyLevel);
    if (!levels) return levels.error;
    for (HintedLevel& level : *levels)
        level.opponent.player =
            dev::Multiply(level.opponent.player, static_cast<float>(power) / 100);
    const dev::SharedArray<HintedResults> results(levels->size());
    std::string error = dev::MeasureInProcesses(levels->size(), [&](std::size_t i) {
        return PlayWithReactions((*levels)[i], matches, results[i]);
    });
    if (!error.empty()) return error;
    fmt::print("level ");
    for (const float each : Reactions) fmt::print("{:>5}s", each);
    fmt::print("  lost  hint\n");
    for (std::size_t i = 0; i < levels->size(); ++i)
        PrintResults(std::to_string((*levels)[i].opponent.id), results[i],
                     (*levels)[i].hint->phrases.front());
    PrintHints(*levels, results.Items());
    return "";
}

int MeasureReactions(const std::vector<std::string>& arguments) {
    int onlyLevel = 0, power = 100, matches = 100;
    std::string error = dev::ReadOptions(
        arguments, {{"--level", &onlyLevel}, {"--power", &power}, {"--matches", &matches}});
    if (error.empty() && (power < 1 || matches < 1))
        error = "--power and --matches must be at least 1";
    if (!error.empty()) return dev::PrintUsage(error, ReactionsUsage);
    return dev::PrintError(MeasureReactions(onlyLevel, power, matches));
}
DEV_COMMAND("reactions",
            "[OPTIONS]: prints how often players win who follow hints, but react slowly",
            MeasureReactions);

}  // namespace

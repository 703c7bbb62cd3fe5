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
by the seconds from the arrow at the shuttle to the start of their swipe. The last lines contain the
means of all levels with the same hint. Run this command after each change of the balance, or of when
swipes count.
  --level N     only this level (from level 7 on)
  --power N     percentage of the usual power that the players have (100)
  --matches N   number of matches for each level and reaction (100)
)";

constexpr float Reactions[] = {0.2f, 0.3f, 0.4f, 0.45f, 0.5f, 0.6f};
using WinsByReaction = std::array<double, std::size(Reactions)>;  // of 100 matches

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
std::string PlayWithReactions(const HintedLevel& level, int matches, WinsByReaction& wins) {
    HeadlessMatch match;
    if (std::string error = dev::SetOpponent(match, MatchMode::Level, level.opponent);
        !error.empty())
        return error;
    dev::SetPlayer(match, PlayStyle::Follows, level.hint->followers);
    for (std::size_t i = 0; i < wins.size(); ++i) {
        match.habits.reaction = Reactions[i];
        const auto points = dev::PlayMatches(match, 1, matches);
        if (!points) return points.error;
        wins[i] = points->MatchShare();
    }
    return "";
}

void PrintWins(std::string_view name, const WinsByReaction& wins, std::string_view hint) {
    fmt::print("{:6}", name);
    for (const double each : wins) fmt::print("{:6.0f}", each);
    fmt::print("  {}\n", hint);
}

// Prints the mean and the lowest wins of all levels with the same hint.
void PrintHints(const std::vector<HintedLevel>& levels, std::span<const WinsByReaction> wins) {
    std::vector<const dev::Advice*> printed;
    for (const HintedLevel& level : levels) {
        if (std::ranges::count(printed, level.hint)) continue;
        printed.push_back(level.hint);
        WinsByReaction means{}, lowest;
        lowest.fill(100);
        const auto count = std::ranges::count(levels, level.hint, &HintedLevel::hint);
        for (std::size_t i = 0; i < levels.size(); ++i) {
            if (levels[i].hint != level.hint) continue;
            for (std::size_t k = 0; k < means.size(); ++k) {
                means[k] += wins[i][k] / static_cast<double>(count);
                lowest[k] = std::min(lowest[k], wins[i][k]);
            }
        }
        PrintWins("mean", means, level.hint->phrases.front());
        PrintWins("least", lowest, "");
    }
}

std::string MeasureReactions(int onlyLevel, int power, int matches) {
    engine::Result<std::vector<HintedLevel>> levels = LoadHintedLevels(onlyLevel);
    if (!levels) return levels.error;
    for (HintedLevel& level : *levels)
        level.opponent.player =
            dev::Multiply(level.opponent.player, static_cast<float>(power) / 100);
    const dev::SharedArray<WinsByReaction> wins(levels->size());
    std::string error = dev::MeasureInProcesses(levels->size(), [&](std::size_t i) {
        return PlayWithReactions((*levels)[i], matches, wins[i]);
    });
    if (!error.empty()) return error;
    fmt::print("level ");
    for (const float each : Reactions) fmt::print("{:>5}s", each);
    fmt::print("  hint\n");
    for (std::size_t i = 0; i < levels->size(); ++i)
        PrintWins(std::to_string((*levels)[i].opponent.id), wins[i],
                  (*levels)[i].hint->phrases.front());
    PrintHints(*levels, wins.Items());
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

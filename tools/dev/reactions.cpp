// Measures how matches go for players who play as the map recommends, and for others who swipe at
// other moments or smash against the advice.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <numeric>
#include <optional>
#include <span>

#include "advice_habits.h"
#include "command.h"
#include "config/tables/level_conf.h"
#include "engine/engine.h"
#include "match/match_content.h"
#include "measured_match.h"
#include "opponents.h"
#include "options.h"
#include "processes.h"

namespace {

const char* ReactionsUsage =
    R"(./dev reactions [OPTIONS]: prints how matches go for players who play as the map recommends. They
start to swipe 0.25 seconds after the arrow at the shuttle has appeared, as people do in the game's
window. Run this command after each change of the balance, or of when swipes count. The columns:
  won, lost    how many of 100 matches they win, and how many points they lose in a match
  to 0         how many of 100 matches end to 0
  min, rally   the minutes of a match, and the seconds of the longest rally
  again        how many of 100 shots after a smash are smashes, too
  tired        after how many of 100 shots they have no stamina left
The other columns contain the wins of 100 matches of other players:
  0.25s...     start to swipe so many seconds after the arrow at the shuttle appears
  smash        smash although the hint advises against it; - if it does not
  50%...       have so much of the usual power
The last lines show the mean, least and most of all levels with the same hint, and of all levels.
  --mode MODE   level (the default), tower, president or duel. Except in levels, players have as
                much power as the opponent, and play as loading tips recommend
  --level N     only this level (from level 7 on), floor or challenge
  --power N     percentage of the usual power that the players have (100)
  --matches N   number of matches for each level and kind of player (100)
)";

struct ReactionColumn {
    const char* name;
    int decimals = 0;
};
// The order must match how PlayByHint fills the results: seven values of Describe, three
// reactions, the smash and four powers, 15 in all. The names of the reactions and powers repeat
// the numbers in the two arrays below, so change them together.
constexpr ReactionColumn Columns[] = {{"won"},   {"lost", 1}, {"to 0"},  {"min", 1}, {"rally"},
                                      {"again"}, {"tired"},   {"0.25s"}, {"0.5s"},   {"0.6s"},
                                      {"smash"}, {"50%"},     {"70%"},   {"85%"},    {"115%"}};
constexpr float Reactions[] = {0.25f, 0.5f, 0.6f};
constexpr float Powers[] = {0.5f, 0.7f, 0.85f, 1.15f};

// Can't be mistaken for a result, because shares, counts and times are not negative.
constexpr double NotMeasured = -1;  // printed as "-"

// The values of all columns.
using HintedResults = std::array<double, std::size(Columns)>;

struct HintedLevel {
    dev::Opponent opponent;
    const dev::Advice* hint = nullptr;
};

// Returns the opponents whose hints say how to play. Tower guards and presidents have no hints.
engine::Result<std::vector<HintedLevel>> LoadHintedLevels(MatchMode mode, int onlyLevel) {
    // Takes the place of the preview text of a level in the other modes, so players there follow
    // the same advice against each opponent.
    constexpr std::string_view Tip = "不快不慢，往对面中间划";
    const auto opponents = dev::LoadOpponents(mode, onlyLevel);
    if (!opponents) return {{}, opponents.error};
    // The engine lives only in this function, so it is gone before MeasureReactions starts
    // processes.
    const engine::Engine engine;
    if (std::string error = LoadContent(); !error.empty()) return {{}, error};
    std::vector<HintedLevel> levels;
    for (const dev::Opponent& each : *opponents) {
        const bool isLevel = mode == MatchMode::Level;
        const dev::Advice* const hint =
            dev::AdviceIn(isLevel ? LevelConfManager::Get(each.id)->PreviewText : Tip);
        // Opponents without recognized advice are left out. Levels must also have reached
        // FirstHardLevel, which the other modes don't need.
        if (hint && (!isLevel || each.id >= dev::FirstHardLevel)) levels.push_back({each, hint});
    }
    if (levels.empty()) return {{}, fmt::format("level {} has no hint to follow", onlyLevel)};
    return {levels, ""};
}

// Returns the first seven columns.
std::array<double, 7> Describe(const dev::MeasuredMatch& match, const dev::Points& points,
                               int toZero, int frames) {
    // `frames` is the sum that the caller made, while the rally and the shots are read from the
    // match after the last one was played. The std::max calls avoid a division by zero: without
    // any shot after a smash, the share is 0. If 6 of 24 such shots are smashes, it is 25.
    constexpr double Second = dev::MeasuredMatch::FrameSeconds;
    const double matches = points.matches;
    return {points.MatchShare(),
            points.lost / matches,
            100 * toZero / matches,
            frames * Second / 60 / matches,
            match.longestRally * Second,
            100.0 * match.smashesAfterSmash / std::max(match.shotsAfterSmash, 1),
            100.0 * match.exhaustedShots / std::max(match.shots, 1)};
}

// Lets all kinds of players play. Returns an error message, empty on success.
std::string PlayByHint(MatchMode mode, const HintedLevel& level, int matches,
                       HintedResults& results) {
    dev::MeasuredMatch match;
    if (std::string error = dev::SetOpponent(match, mode, level.opponent); !error.empty())
        return error;
    dev::SetPlayer(match, PlayStyle::Follows, level.hint->followers);
    dev::Points points;
    int toZero = 0, frames = 0;
    for (int seed = 1; seed <= matches; ++seed) {
        // Plays one match at a time, with the seeds from 1 on, because the final score and the
        // frames of each single match are needed.
        const auto played = dev::PlayMatches(match, seed, 1);
        if (!played) return played.error;
        points.Add(*played);
        // Adds 1 if either side has no points: 5 to 0 and 0 to 5 both count.
        toZero += std::min(played->won, played->lost) == 0;
        frames += match.frames;
    }
    // `next` now points to the eighth column. Everything below writes one value and moves it on,
    // so the order of the measurements is the order of the columns.
    auto next = std::ranges::copy(Describe(match, points, toZero, frames), results.begin()).out;
    // Starts at seed 1 each time, so all kinds of players are compared on the same seeds. It fills
    // its column even if the matches fail, but the error then ends PlayByHint.
    const auto measureWins = [&] {
        const auto played = dev::PlayMatches(match, 1, matches);
        *next++ = played ? played->MatchShare() : 0;
        return played.error;
    };
    for (const float reaction : Reactions) {
        match.habits.reaction = reaction;
        if (std::string error = measureWins(); !error.empty()) return error;
    }
    // Back to the default, so that the following columns differ from the first ones in only one
    // habit or in power.
    match.habits.reaction = {};
    // Only players who were told never to smash can act against this advice. The habit is restored
    // afterwards for the power columns, and the other branch still fills the column, or all later
    // values would move to the left.
    if (match.habits.smashes == Habits::Smash::Never) {
        match.habits.smashes = Habits::Smash::WhenLit;
        if (std::string error = measureWins(); !error.empty()) return error;
        match.habits.smashes = Habits::Smash::Never;
    } else {
        *next++ = NotMeasured;
    }
    for (const float power : Powers) {
        // Starts from the opponent's entry each time, so the factors don't multiply each other.
        // They do add to --power, which has already been applied there: with --power 80, the
        // column "50%" plays with 0.8 * 0.5 = 40 percent.
        match.player.attribute = dev::Multiply(level.opponent.player, power);
        if (std::string error = measureWins(); !error.empty()) return error;
    }
    return "";
}

void PrintResults(std::string_view name, const HintedResults& results, std::string_view hint) {
    fmt::print("{:5}", name);
    for (std::size_t i = 0; i < results.size(); ++i) {
        const auto& [column, decimals] = Columns[i];
        // The header puts two spaces before each name, so a column is as wide as its name plus
        // two: "won" takes 5 characters. The first field has the 5 characters of "level".
        const std::size_t width = std::string_view(column).size() + 2;
        if (results[i] == NotMeasured)
            fmt::print("{:>{}}", "-", width);
        else
            fmt::print("{:{}.{}f}", results[i], width, decimals);
    }
    fmt::print("  {}\n", hint);
}

// Prints the mean, the least and the most of all levels with this hint. Null: of all levels.
void PrintSummary(const std::vector<HintedLevel>& levels, std::span<const HintedResults> results,
                  const dev::Advice* hint) {
    HintedResults means, least, most;
    for (std::size_t k = 0; k < means.size(); ++k) {
        // Each column is summarized on its own, without levels where it was not measured: 90, "-"
        // and 70 have the mean 80. If no level has a value, all three lines show "-".
        std::vector<double> values;
        for (std::size_t i = 0; i < levels.size(); ++i)
            if ((!hint || levels[i].hint == hint) && results[i][k] != NotMeasured)
                values.push_back(results[i][k]);
        means[k] = least[k] = most[k] = NotMeasured;
        if (values.empty()) continue;
        means[k] =
            std::accumulate(values.begin(), values.end(), 0.0) / static_cast<double>(values.size());
        least[k] = std::ranges::min(values);
        most[k] = std::ranges::max(values);
    }
    PrintResults("mean", means, hint ? hint->phrases.front() : "all");
    PrintResults("least", least, "");
    PrintResults("most", most, "");
}

std::string MeasureReactions(MatchMode mode, int onlyLevel, int power, int matches) {
    engine::Result<std::vector<HintedLevel>> levels = LoadHintedLevels(mode, onlyLevel);
    if (!levels) return levels.error;
    // Must happen before the processes start, because they play with their copies of these levels.
    for (HintedLevel& level : *levels)
        level.opponent.player =
            dev::Multiply(level.opponent.player, static_cast<float>(power) / 100);
    // Shared memory, since what a process writes to an ordinary vector would be lost when it ends.
    // Each level has its own element, so the processes don't write to the same place.
    const dev::SharedArray<HintedResults> results(levels->size());
    std::string error = dev::MeasureInProcesses(levels->size(), [&](std::size_t i) {
        return PlayByHint(mode, (*levels)[i], matches, results[i]);
    });
    if (!error.empty()) return error;
    fmt::print("level");
    for (const ReactionColumn& column : Columns) fmt::print("  {}", column.name);
    fmt::print("  hint\n");
    for (std::size_t i = 0; i < levels->size(); ++i)
        PrintResults(std::to_string((*levels)[i].opponent.id), results[i],
                     (*levels)[i].hint->phrases.front());
    // Collects each hint once, in the order of the levels. Hints are compared by address, here and
    // in PrintSummary, so levels belong together if they point to the same Advice.
    std::vector<const dev::Advice*> hints;
    for (const HintedLevel& level : *levels)
        if (!std::ranges::count(hints, level.hint)) hints.push_back(level.hint);
    for (const dev::Advice* hint : hints) PrintSummary(*levels, results.Items(), hint);
    // With a single hint, this would repeat the lines above.
    if (hints.size() > 1) PrintSummary(*levels, results.Items(), nullptr);
    return "";
}

int MeasureReactions(const std::vector<std::string>& arguments) {
    MatchMode mode = MatchMode::Level;
    int onlyLevel = 0, power = 100, matches = 100;
    std::string error = dev::ReadOptions(arguments, {{"--mode", dev::ReadMode(mode)},
                                                     {"--level", &onlyLevel},
                                                     {"--power", &power},
                                                     {"--matches", &matches}});
    // Without any matches, Describe would divide by zero.
    if (error.empty() && (power < 1 || matches < 1))
        error = "--power and --matches must be at least 1";
    if (!error.empty()) return dev::PrintUsage(error, ReactionsUsage);
    return dev::PrintError(MeasureReactions(mode, onlyLevel, power, matches));
}
DEV_COMMAND("reactions",
            "[OPTIONS]: prints how matches go for players who follow hints, early and late ones",
            MeasureReactions);

}  // namespace

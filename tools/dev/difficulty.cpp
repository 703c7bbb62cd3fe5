// Measures how hard the levels, the tower, the presidents and duels are for players with different
// styles of play.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <optional>
#include <span>

#include "command.h"
#include "config/tables/level_conf.h"
#include "config/tables/open_function.h"
#include "config/tables/specialized_training_conf.h"
#include "core/texts/language_client_manager.h"
#include "engine/engine.h"
#include "match/match_content.h"
#include "measured_match.h"
#include "opponents.h"
#include "options.h"
#include "processes.h"

namespace {

// Measures each opponent with all styles of play and prints one table line per opponent.
// MeasureAll loads the opponents and lets MeasureInProcesses call MeasureOpponent for each of
// them. That fills a DifficultyRow in shared memory, cell by cell in the order of the columns.
// Only when all rows are complete does MeasureAll load the content, print the rows with names and
// unlocked features, and add the means. Errors travel up as strings, and an empty string means
// success.
const char* DifficultyUsage =
    R"(./dev difficulty [OPTIONS]: prints how hard each level is: how many of 100 matches different
automatic players win, without the guides of the first levels. With them, the opponent can't score
at levels 1, 2, 3, 5 and 6. Run this command after each change of rules or tuning. The players:
  blind, flicks   swipe without looking: up after each hit of the opponent, or up and down in turn
  steady          the same as blind, but always as long after the hit as wins most matches
  runs, rushes    run to the net after each hit of the opponent, then swipe blindly: up, or down
  clears, drops   wait for the shuttle, but play only this shot
  aims            plays clears to where the opponent is not
  follows         only follows the marks at the shuttle, as early as people do in the game's window
  lags            the same, but swipes when the ring of the marks has closed, or later
  varies          plays clears, drops and smashes
The other columns:
  power       the recommended power of a level (RecommendFight); otherwise the opponent's power
  player      the power of the players
  90%, 110%   how many matches the player named before wins with so much of this power
  min         the minutes that a match takes this player, with all power
  pace        the average seconds from hit to hit in the matches of "varies"
  loser       the loser's average points in the matches of "varies" and "follows"
  to 0        how many of 100 of these matches the loser ends without a point
The last lines show the means for bosses and for other opponents, in levels from level 7 on.
tools/dev/difficulty.csv contains how strong players are when they reach each level.
  --mode MODE   level (the default), tower, president or duel. Except in levels, the players have
                as much power as the opponent. Duels are played against all robots, to as many
                points as in the first rank
  --level N     only this level, floor, challenge or, in duels, RobotNumericConf row
  --matches N   number of matches for each level and player (100)
  --more N      raises all attributes of the player by N per cent (0)
)";

struct MeasuredStyle {
    PlayStyle style;
    const char* name;
    bool hasGoals = false;  // also measured with less and more power, and by time
};
// The order here is the order of the columns. MeasureOpponent keeps the full results of the styles
// with hasGoals in two variables, one for Varies and one for the other, so a third style with
// hasGoals would overwrite those of Follows.
constexpr MeasuredStyle Styles[] = {
    {PlayStyle::Blind, "blind"},        {PlayStyle::Steady, "steady"},
    {PlayStyle::Flicks, "flicks"},      {PlayStyle::Runs, "runs"},
    {PlayStyle::Rushes, "rushes"},      {PlayStyle::Clears, "clears"},
    {PlayStyle::Drops, "drops"},        {PlayStyle::Aims, "aims"},
    {PlayStyle::Lags, "lags"},          {PlayStyle::Follows, "follows", true},
    {PlayStyle::Varies, "varies", true}};

// Joins the names with commas: a new chapter first, then functions, then drills. The level must
// have a LevelConf row, so MeasureAll calls this only in level mode, where the opponents' ids are
// level numbers.
std::string UnlockedBy(int level) {
    const LanguageClientManager& texts = LanguageClientManager::GetInstance();
    std::string unlocked;
    const auto add = [&](std::string_view name) {
        unlocked += fmt::format("{}{}", unlocked.empty() ? "" : ", ", name);
    };
    // The last level of a chapter unlocks the next chapter, which shows in a different ChapterId
    // one level later. The last level of all has no next row.
    const Configs::LevelConf* const next = LevelConfManager::Get(level + 1);
    if (next && next->ChapterId != LevelConfManager::Get(level)->ChapterId)
        add(fmt::format("chapter {}", next->ChapterId));
    for (const Configs::OpenFunction* function : OpenFunctionManager::ManyByUnlockLevels(level))
        add(texts.GetText(function->FunctionName));
    SpecializedTrainingConfManager::ForEach([&](const Configs::SpecializedTrainingConf* drill) {
        if (drill->UnlockLevels == level) add(drill->LevelName);
    });
    return unlocked;
}

// The results of several matches.
struct Results {
    double won = 0;                      // of 100 matches
    double minutes = 0;                  // of a match
    double pace = 0;                     // seconds from hit to hit
    double loserPoints = 0, toZero = 0;  // the loser's points, and of 100 matches, how often 0
};

// Plays several matches, each with the next seed. Returns nothing if one of them fails.
std::optional<Results> PlayMatches(dev::MeasuredMatch& match, int matches) {
    Results results;
    // The pace is computed from the sums over all matches of this call. Without this reset, the
    // flights of the style measured before would count too.
    match.flights = match.flightFrames = 0;
    // Every style and power gets the same seeds, so differences between columns don't come from
    // different random numbers.
    for (match.seed = 1; match.seed <= matches; ++match.seed) {
        if (!match.Play()) return {};
        // Each win adds its share of 100, so the sum is a percentage for any number of matches:
        // with 8 matches, a win adds 12.5.
        results.won += match.isHomeWin ? 100.0 / matches : 0;
        results.minutes += match.frames * dev::MeasuredMatch::FrameSeconds / 60 / matches;
        const int points = std::min(match.result.homeCourtScore, match.result.awayCourtScore);
        results.loserPoints += static_cast<double>(points) / matches;
        results.toZero += points == 0 ? 100.0 / matches : 0;
    }
    // Without any flight, the pace stays 0 instead of dividing by zero.
    if (match.flights > 0)
        results.pace = match.flightFrames * dev::MeasuredMatch::FrameSeconds / match.flights;
    return results;
}

// Lets PlayStyle::Steady play in different rhythms. Returns the results of the best one.
std::optional<Results> PlayInBestRhythm(dev::MeasuredMatch& match, int matches) {
    // Two kinds of swipe, a short one with strength 0.7 and the default habits, are each tried
    // with 11 delays from -0.2 to 0.8. With 100 matches per call, Steady therefore plays 2200
    // matches against each opponent, far more than the other styles.
    constexpr Habits Swipes[] = {{.swipeTime = SwipeTimeType::Short, .strength = 0.7f}, {}};
    Results best;
    for (const Habits& swipe : Swipes) {
        match.habits = swipe;
        for (int tenths = -2; tenths <= 8; ++tenths) {
            match.habits.delay = static_cast<float>(tenths) / 10;
            const std::optional<Results> results = PlayMatches(match, matches);
            if (!results) return {};
            // On a tie the earlier rhythm stays. If no rhythm wins a match, the result is the
            // initial one, with zeros everywhere.
            if (results->won > best.won) best = *results;
        }
    }
    // The caller goes on with the same match for the next styles, which must start from the
    // default habits.
    match.habits = {};
    return best;
}

struct DifficultyOptions {
    MatchMode mode = MatchMode::Level;
    int onlyLevel = 0, matches = 100, morePercent = 0;  // onlyLevel 0: all levels
};

// Returns an error message, empty on success.
std::string Read(const std::vector<std::string>& arguments, DifficultyOptions& options) {
    const std::string error = dev::ReadOptions(arguments, {{"--mode", dev::ReadMode(options.mode)},
                                                           {"--level", &options.onlyLevel},
                                                           {"--matches", &options.matches},
                                                           {"--more", &options.morePercent}});
    // An error from ReadOptions takes precedence. At least one match is required because the
    // results are divided by this number.
    return error.empty() && options.matches < 1 ? "--matches must be at least 1" : error;
}

struct DifficultyCell {
    // Points to a string literal or a name in Styles. Text that a process allocates itself would
    // be out of reach for the process that prints the row.
    const char* column;
    double value;
    int decimals = 0;
};
// The cells of an opponent. Processes share it, so it can't be a vector.
struct DifficultyRow {
    // Room for more columns than the 22 in use: 2 for power, 11 styles, 3 more for each of the 2
    // styles with hasGoals, and 3 at the end.
    std::array<DifficultyCell, 30> cells{};
    std::size_t size = 0;

    void Add(const char* column, double value, int decimals = 0) {
        // With at(), too many columns throw an exception instead of overwriting the memory behind
        // the row.
        cells.at(size++) = {column, value, decimals};
    }
    // Leaves out the unused cells, whose column is null and can't be printed. The span points into
    // this row, so the row must outlive it.
    std::span<const DifficultyCell> Cells() const { return std::span(cells).first(size); }
};

// Each number is as wide as its column name plus the two spaces that the header puts before it:
// "power" gives 7 characters.
void Print(const DifficultyRow& row) {
    for (const DifficultyCell& cell : row.Cells())
        fmt::print("{:{}.{}f}", cell.value, std::string_view(cell.column).size() + 2,
                   cell.decimals);
}

// Lets players of all styles play against an opponent. Returns an error message, empty on success.
std::string MeasureOpponent(const dev::Opponent& opponent, const DifficultyOptions& options,
                            DifficultyRow& row) {
    dev::MeasuredMatch match;
    if (std::string error = dev::SetOpponent(match, options.mode, opponent); !error.empty())
        return error;
    // Only the player gets stronger: with --more 10, the factor is 1.1, and the opponent stays the
    // same.
    const ActorInfoProp attributes =
        dev::Multiply(opponent.player, 1 + static_cast<float>(options.morePercent) / 100);
    row.Add("power", opponent.power);
    row.Add("player", dev::PowerOf(attributes));
    Results varies, follows;
    for (const MeasuredStyle& player : Styles) {
        match.style = player.style;
        // Set again for each style, because the runs with 90% and 110% below leave changed
        // attributes behind.
        match.player.attribute = attributes;
        const std::optional<Results> results = player.style == PlayStyle::Steady
                                                   ? PlayInBestRhythm(match, options.matches)
                                                   : PlayMatches(match, options.matches);
        if (!results) return match.Failure();
        row.Add(player.name, results->won);
        if (!player.hasGoals) continue;
        // These factors apply on top of --more: with --more 10, the 90% column is played with 1.1
        // * 0.9 = 0.99 of the original attributes.
        for (const auto& [name, power] : {std::pair{"90%", 0.9f}, {"110%", 1.1f}}) {
            match.player.attribute = dev::Multiply(attributes, power);
            const std::optional<Results> others = PlayMatches(match, options.matches);
            if (!others) return match.Failure();
            row.Add(name, others->won);
        }
        // Taken from the run with full power, not from the two runs after it.
        row.Add("min", results->minutes, 1);
        (player.style == PlayStyle::Varies ? varies : follows) = *results;
    }
    row.Add("pace", varies.pace, 2);
    row.Add("loser", (varies.loserPoints + follows.loserPoints) / 2, 1);
    row.Add("to 0", (varies.toZero + follows.toZero) / 2);
    return "";
}

// Prints the means of all rows, if there are several.
void PrintMeans(const char* name, const std::vector<DifficultyRow>& rows) {
    // The mean of one row would only repeat it. This also keeps front() from being called on an
    // empty list.
    if (rows.size() < 2) return;
    // The copy provides the column widths and decimals, and its values are replaced. Cells are
    // added up by index, so all rows must have the same columns in the same order.
    DifficultyRow means = rows.front();
    for (std::size_t i = 0; i < means.size; ++i) {
        means.cells[i].value = 0;
        for (const DifficultyRow& row : rows)
            means.cells[i].value += row.cells[i].value / static_cast<double>(rows.size());
    }
    fmt::print("{:>6}", name);
    Print(means);
    fmt::print("\n");
}

// Prints the table. Returns an error message, empty on success.
std::string MeasureAll(const DifficultyOptions& options) {
    const engine::Result<std::vector<dev::Opponent>> opponents =
        dev::LoadOpponents(options.mode, options.onlyLevel);
    if (!opponents) return opponents.error;
    const dev::SharedArray<DifficultyRow> rows(opponents->size());
    std::string error = dev::MeasureInProcesses(opponents->size(), [&](std::size_t i) {
        return MeasureOpponent((*opponents)[i], options, rows[i]);
    });
    if (!error.empty()) return error;

    const engine::Engine engine;
    if (error = LoadContent(); !error.empty()) return error;
    const bool isLevel = options.mode == MatchMode::Level;
    fmt::print(" level");
    // The names come from the first row, so there must be at least one opponent.
    for (const DifficultyCell& cell : rows[0].Cells()) fmt::print("  {}", cell.column);
    fmt::print("  opponent{}\n", isLevel ? ": what the level unlocks" : "");
    std::vector<DifficultyRow> bosses, others;
    for (std::size_t i = 0; i < opponents->size(); ++i) {
        const dev::Opponent& opponent = (*opponents)[i];
        fmt::print("{:6}", opponent.id);
        Print(rows[i]);
        fmt::print("  {}", MakeRobot(opponent.robotId).nickname);
        if (isLevel) fmt::print(": {}", UnlockedBy(opponent.id));
        fmt::print("\n");
        // Easy first levels would distort the means, so level mode leaves them out. In the other
        // modes, every opponent counts.
        if (!isLevel || opponent.id >= dev::FirstHardLevel)
            (opponent.isBoss ? bosses : others).push_back(rows[i]);
    }
    PrintMeans("bosses", bosses);
    // The label is "others" as soon as there is one boss, even though PrintMeans prints no line
    // for a single boss.
    PrintMeans(bosses.empty() ? "all" : "others", others);
    return "";
}

int Difficulty(const std::vector<std::string>& arguments) {
    DifficultyOptions options;
    std::string error = Read(arguments, options);
    if (!error.empty()) return dev::PrintUsage(error, DifficultyUsage);
    return dev::PrintError(MeasureAll(options));
}
DEV_COMMAND("difficulty", "[OPTIONS]: prints how often players of different styles win each level",
            Difficulty);

}  // namespace

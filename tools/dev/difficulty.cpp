// Measures how hard the levels, the tower, the presidents and duels are for players with different
// styles of play.
#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <map>
#include <optional>

#include "command.h"
#include "config/tables/level_conf.h"
#include "config/tables/open_function.h"
#include "config/tables/specialized_training_conf.h"
#include "core/texts/language_client_manager.h"
#include "engine/engine.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "match/rally/game_logic.h"
#include "opponents.h"
#include "options.h"

namespace {

const char* DifficultyUsage =
    R"(./dev difficulty [OPTIONS]: prints how hard each level is: how many of 100 matches different
automatic players win, without the guides of the first levels. With them, the opponent can't score
at levels 1, 2, 3, 5 and 6. Run this command after each change of rules or tuning. The players:
  blind, flicks   swipe without looking: up after each hit of the opponent, or up and down in turn
  steady          the same as blind, but swipes when a quick clear of the opponent would arrive
  runs, rushes    run to the net after each hit of the opponent, then swipe blindly: up, or down
  clears, drops   wait for the shuttle, but play only this shot
  aims            plays clears to where the opponent is not
  follows         only follows the marks at the shuttle: swipes up or down when they say so
  lags            the same, but reacts later and less regularly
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

struct Player {
    PlayStyle style;
    const char* name;
    bool hasGoals = false;  // also measured with less and more power, and by time
};
constexpr Player Players[] = {
    {PlayStyle::Blind, "blind"},        {PlayStyle::Steady, "steady"},
    {PlayStyle::Flicks, "flicks"},      {PlayStyle::Runs, "runs"},
    {PlayStyle::Rushes, "rushes"},      {PlayStyle::Clears, "clears"},
    {PlayStyle::Drops, "drops"},        {PlayStyle::Aims, "aims"},
    {PlayStyle::Lags, "lags"},          {PlayStyle::Follows, "follows", true},
    {PlayStyle::Varies, "varies", true}};

std::string UnlockedBy(int level) {
    const LanguageClientManager& texts = LanguageClientManager::GetInstance();
    std::string unlocked;
    const auto add = [&](std::string_view name) {
        unlocked += fmt::format("{}{}", unlocked.empty() ? "" : ", ", name);
    };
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

// Measures the time between the hits of a rally.
class TimedMatch : public HeadlessMatch {
  public:
    void OnShuttleHit(const HitInfo&) override {
        const int frame = BattleManager::GetInstance().Logic()->gameFrame;
        if (lastHitFrame_ > 0) {
            flightFrames += frame - lastHitFrame_;
            ++flights;
        }
        lastHitFrame_ = frame;
    }
    void OnShuttleFinish(const FinishState&) override { lastHitFrame_ = 0; }

    // The number of shots that were returned, and their logic frames from hit to hit.
    int flights = 0, flightFrames = 0;

  private:
    int lastHitFrame_ = 0;  // 0: the next hit is a serve
};

// The results of several matches.
struct Results {
    double won = 0;                      // of 100 matches
    double minutes = 0;                  // of a match
    double pace = 0;                     // seconds from hit to hit
    double loserPoints = 0, toZero = 0;  // the loser's points, and of 100 matches, how often 0
};

// Plays several matches, each with the next seed. Returns nothing if one of them fails.
std::optional<Results> PlayMatches(TimedMatch& match, int matches) {
    Results results;
    match.flights = match.flightFrames = 0;
    for (match.seed = 1; match.seed <= matches; ++match.seed) {
        if (!match.Play()) return {};
        results.won += match.isHomeWin ? 100.0 / matches : 0;
        results.minutes += match.frames * 0.02 / 60 / matches;
        const int points = std::min(match.result.homeCourtScore, match.result.awayCourtScore);
        results.loserPoints += static_cast<double>(points) / matches;
        results.toZero += points == 0 ? 100.0 / matches : 0;
    }
    if (match.flights > 0) results.pace = match.flightFrames * 0.02 / match.flights;
    return results;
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
    return error.empty() && options.matches < 1 ? "--matches must be at least 1" : error;
}

struct Cell {
    const char* column;
    double value;
    int decimals = 0;
};
using Row = std::vector<Cell>;

void Print(const Row& row) {
    for (const Cell& cell : row)
        fmt::print("{:{}.{}f}", cell.value, std::string_view(cell.column).size() + 2,
                   cell.decimals);
}

// Lets players of all styles play against an opponent, for whom the match is set up.
engine::Result<Row> MeasureOpponent(TimedMatch& match, const dev::Opponent& opponent,
                                    const DifficultyOptions& options) {
    const ActorInfoProp attributes =
        dev::Multiply(opponent.player, 1 + static_cast<float>(options.morePercent) / 100);
    Row row{{"power", static_cast<double>(opponent.power)}, {"player", dev::PowerOf(attributes)}};
    Results varies, follows;
    for (const Player& player : Players) {
        match.style = player.style;
        match.player.attribute = attributes;
        const std::optional<Results> results = PlayMatches(match, options.matches);
        if (!results) return {{}, match.Failure()};
        row.push_back({player.name, results->won});
        if (!player.hasGoals) continue;
        for (const auto& [name, power] : {std::pair{"90%", 0.9f}, {"110%", 1.1f}}) {
            match.player.attribute = dev::Multiply(attributes, power);
            const std::optional<Results> others = PlayMatches(match, options.matches);
            if (!others) return {{}, match.Failure()};
            row.push_back({name, others->won});
        }
        row.push_back({"min", results->minutes, 1});
        (player.style == PlayStyle::Varies ? varies : follows) = *results;
    }
    row.push_back({"pace", varies.pace, 2});
    row.push_back({"loser", (varies.loserPoints + follows.loserPoints) / 2, 1});
    row.push_back({"to 0", (varies.toZero + follows.toZero) / 2});
    return {row, ""};
}

// Prints the means of all rows, if there are several.
void PrintMeans(const char* name, const std::vector<Row>& rows) {
    if (rows.size() < 2) return;
    Row means = rows.front();
    for (std::size_t i = 0; i < means.size(); ++i) {
        means[i].value = 0;
        for (const Row& row : rows)
            means[i].value += row[i].value / static_cast<double>(rows.size());
    }
    fmt::print("{:>6}", name);
    Print(means);
    fmt::print("\n");
}

// Prints the table. Returns an error message, empty on success.
std::string MeasureAll(const DifficultyOptions& options) {
    if (std::string error = LoadContent(); !error.empty()) return error;
    engine::Result<std::vector<dev::Opponent>> found = dev::OpponentsOf(options.mode);
    if (!found) return found.error;
    std::vector<dev::Opponent>& opponents = *found;
    if (options.onlyLevel) {
        std::erase_if(opponents, [&](const auto& each) { return each.id != options.onlyLevel; });
        if (opponents.empty())
            return fmt::format("{} {} has no opponent, or {} contains no such level",
                               NameOf(options.mode), options.onlyLevel, dev::PlayersFile);
    }
    const bool isLevel = options.mode == MatchMode::Level;
    std::vector<Row> bosses, others;
    for (const dev::Opponent& opponent : opponents) {
        TimedMatch match;
        if (std::string error = dev::SetOpponent(match, options.mode, opponent); !error.empty())
            return error;
        const engine::Result<Row> row = MeasureOpponent(match, opponent, options);
        if (!row) return row.error;
        if (&opponent == &opponents.front()) {
            fmt::print(" level");
            for (const Cell& cell : *row) fmt::print("  {}", cell.column);
            fmt::print("  opponent{}\n", isLevel ? ": what the level unlocks" : "");
        }
        fmt::print("{:6}", opponent.id);
        Print(*row);
        fmt::print("  {}", match.robot.nickName);
        if (isLevel) fmt::print(": {}", UnlockedBy(opponent.id));
        fmt::print("\n");
        std::fflush(stdout);
        if (!isLevel || opponent.id >= dev::FirstHardLevel)
            (opponent.isBoss ? bosses : others).push_back(*row);
    }
    PrintMeans("bosses", bosses);
    PrintMeans("others", others);
    return "";
}

int Difficulty(const std::vector<std::string>& arguments) {
    DifficultyOptions options;
    std::string error = Read(arguments, options);
    if (!error.empty()) return dev::PrintUsage(error, DifficultyUsage);
    engine::Engine engine;
    return dev::PrintError(MeasureAll(options));
}
DEV_COMMAND("difficulty", "[OPTIONS]: prints how often players of different styles win each level",
            Difficulty);

}  // namespace

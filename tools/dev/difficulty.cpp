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
    R"(./dev difficulty [OPTIONS]: prints how hard each level is: how often different automatic players
win, and how many minutes a match takes, without the guides of the first levels. With them, the
opponent can't score at levels 1, 2, 3, 5 and 6. Run this command after each change of rules or
tuning. The other columns:
  power    the recommended power of a level (RecommendFight); in other modes, the opponent's power
  player   the power of the players
  pace     the average seconds from hit to hit in the matches of "varies"
  loser    the loser's average points in the matches of "varies" and "follows"
  to 0     how many of these matches the loser ends without a point
The players:
  blind, flicks   swipe without looking: up after each hit of the opponent, or up and down in turn
  steady          the same as blind, but swipes when a quick clear of the opponent would arrive
  runs, rushes    run to the net after each hit of the opponent, then swipe blindly: up, or down
  clears, drops   wait for the shuttle, but play only this shot
  aims            plays clears to where the opponent is not
  varies          also plays drops and smashes
  follows         only follows the marks at the shuttle: swipes up or down when they say so
  lags            the same, but reacts later and less regularly
tools/dev/difficulty.csv contains how strong players are when they reach each level.
  --mode MODE   level (the default), tower, president or duel. Except in levels, the players have
                as much power as the opponent. Duels are played against all robots, to as many
                points as in the first rank
  --level N     only this level, floor, challenge or, in duels, RobotNumericConf row
  --matches N   number of matches for each level and player (100)
  --more N      raises all attributes of the player by N per cent (0)
)";

constexpr std::pair<PlayStyle, const char*> Styles[] = {
    {PlayStyle::Blind, "blind"},     {PlayStyle::Steady, "steady"}, {PlayStyle::Flicks, "flicks"},
    {PlayStyle::Runs, "runs"},       {PlayStyle::Rushes, "rushes"}, {PlayStyle::Clears, "clears"},
    {PlayStyle::Drops, "drops"},     {PlayStyle::Aims, "aims"},     {PlayStyle::Varies, "varies"},
    {PlayStyle::Follows, "follows"}, {PlayStyle::Lags, "lags"}};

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

struct Results {
    int won = 0;
    int frames = 0;                   // logic frames of all matches
    double pace = 0;                  // seconds from hit to hit
    int loserPoints = 0, toZero = 0;  // the loser's points, and matches in which these are 0
};

// Plays several matches, each with the next seed. Returns nothing if one of them fails.
std::optional<Results> PlayMatches(TimedMatch& match, int matches) {
    Results results;
    match.flights = match.flightFrames = 0;
    for (match.seed = 1; match.seed <= matches; ++match.seed) {
        if (!match.Play()) return {};
        results.won += match.isHomeWin;
        results.frames += match.frames;
        const int points = std::min(match.result.homeCourtScore, match.result.awayCourtScore);
        results.loserPoints += points;
        results.toZero += points == 0;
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

// Lets players of all styles play against an opponent, and prints the results as one line. Returns
// an error message, empty on success.
std::string MeasureOpponent(const dev::Opponent& opponent, const DifficultyOptions& options) {
    TimedMatch match;
    if (std::string error = dev::SetOpponent(match, options.mode, opponent); !error.empty())
        return error;
    match.player.attribute =
        dev::Multiply(opponent.player, 1 + static_cast<float>(options.morePercent) / 100);
    fmt::print("{:5}  {:5}  {:6.0f}", opponent.id, opponent.power,
               dev::PowerOf(match.player.attribute));
    double pace = 0, loserPoints = 0, toZero = 0;
    for (const auto& [style, name] : Styles) {
        match.style = style;
        const std::optional<Results> results = PlayMatches(match, options.matches);
        if (!results) return match.Failure();
        fmt::print("  {:4.0f}%{:4.1f}", 100.0 * results->won / options.matches,
                   results->frames * 0.02 / 60 / options.matches);
        if (style == PlayStyle::Varies) pace = results->pace;
        if (style != PlayStyle::Varies && style != PlayStyle::Follows) continue;
        loserPoints += results->loserPoints / 2.0 / options.matches;
        toZero += results->toZero / 2.0 / options.matches;
    }
    fmt::print("  {:4.2f}  {:5.1f}  {:3.0f}%  {}", pace, loserPoints, 100 * toZero,
               match.robot.nickName);
    if (options.mode == MatchMode::Level) fmt::print(": {}", UnlockedBy(opponent.id));
    fmt::print("\n");
    std::fflush(stdout);
    return "";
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
    fmt::print("level  power  player");
    for (const auto& [style, name] : Styles) fmt::print("{:>11}", name);
    fmt::print("  pace  loser  to 0  opponent{}\n",
               options.mode == MatchMode::Level ? ": what the level unlocks" : "");
    for (const dev::Opponent& opponent : opponents)
        if (std::string error = MeasureOpponent(opponent, options); !error.empty()) return error;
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

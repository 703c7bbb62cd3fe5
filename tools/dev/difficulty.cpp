// Measures how hard the levels, the tower, the presidents and duels are for players with different
// styles of play.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <optional>

#include "command.h"
#include "config/csv.h"
#include "config/power_of.h"
#include "config/tables/challenge_clubchairman_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/open_function.h"
#include "config/tables/robot_numeric_conf.h"
#include "config/tables/specialized_training_conf.h"
#include "config/tables/tower_conf.h"
#include "core/texts/language_client_manager.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "match/rally/game_logic.h"
#include "options.h"
#include "typical_player.h"

namespace {

const char* DifficultyUsage =
    R"(./dev difficulty [OPTIONS]: prints how hard each level is: how often different automatic players
win, and how many minutes a match takes, without the guides of the first levels. Run this command
after each change of rules or tuning. The other columns:
  power    the recommended power of a level (RecommendFight); in other modes, the opponent's power
  player   the power of the players
  pace     the average seconds from hit to hit in the matches of "varies"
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

constexpr const char* PlayersFile = "tools/dev/difficulty.csv";

using Players = std::map<int, ActorInfoProp>;  // level -> attributes of a typical player

engine::Result<Players> ReadPlayers() {
    const auto text = engine::ReadFile(PlayersFile);
    if (!text) return {{}, text.error};
    Players players;
    Configs::CsvReader reader(*text);
    std::vector<std::string_view> cells;
    reader.Next(cells);  // skips the header
    while (reader.Next(cells)) {
        int level = 0;
        bool isValid = cells.size() == std::size(dev::AttributeColumns) + 1 &&
                       dev::ReadNumber(cells[0], level);
        for (std::size_t i = 0; isValid && i < std::size(dev::AttributeColumns); ++i)
            isValid =
                dev::ReadNumber(cells[i + 1], players[level][dev::AttributeColumns[i].second]);
        if (!isValid)
            return {{},
                    fmt::format("{}:{}: expected {} whole numbers", PlayersFile, reader.Line(),
                                std::size(dev::AttributeColumns) + 1)};
    }
    if (players.empty()) return {{}, fmt::format("{} contains no players", PlayersFile)};
    return {players, ""};
}

float PowerOf(const ActorInfoProp& attributes) {
    std::map<int, float> values;
    for (int id = 1; id < static_cast<int>(Configs::Attribute::AttributeSpeed); ++id)
        values[id] = static_cast<float>(attributes[static_cast<Configs::Attribute>(id)]);
    return Configs::PowerOf(values);
}

constexpr std::pair<PlayStyle, const char*> Styles[] = {
    {PlayStyle::Blind, "blind"},     {PlayStyle::Steady, "steady"}, {PlayStyle::Flicks, "flicks"},
    {PlayStyle::Runs, "runs"},       {PlayStyle::Rushes, "rushes"}, {PlayStyle::Clears, "clears"},
    {PlayStyle::Drops, "drops"},     {PlayStyle::Aims, "aims"},     {PlayStyle::Varies, "varies"},
    {PlayStyle::Follows, "follows"}, {PlayStyle::Lags, "lags"}};

ActorInfoProp Multiply(ActorInfoProp attributes, float factor) {
    for (int id = 1; id < static_cast<int>(Configs::Attribute::AttributeSpeed); ++id) {
        int& value = attributes[static_cast<Configs::Attribute>(id)];
        value = static_cast<int>(std::lround(static_cast<float>(value) * factor));
    }
    return attributes;
}

struct Opponent {
    int id = 0;  // the ID of the level, floor or challenge; in duels, the same as robotId
    int robotId = 0;
    int power = 0;         // the recommended power of the level, or the opponent's power
    ActorInfoProp player;  // the attributes of the player
};

// Returns an opponent and a player of the same power. The player's attributes are those of the
// typical player with the closest power, all multiplied by the same factor.
Opponent AtEqualPower(int id, int robotId, const Players& players) {
    const Configs::RobotNumericConf* const robot = RobotNumericConfManager::Get(robotId);
    const float power = robot ? robot->Power() : 0;
    const auto distance = [&](const auto& player) {
        return std::abs(PowerOf(player.second) - power);
    };
    const ActorInfoProp& closest = std::ranges::min_element(players, {}, distance)->second;
    return {id, robotId, static_cast<int>(std::lround(power)),
            Multiply(closest, power / PowerOf(closest))};
}

std::vector<Opponent> OpponentsOf(MatchMode mode, const Players& players) {
    std::vector<Opponent> opponents;
    if (mode == MatchMode::Tower)
        TowerConfManager::ForEach([&](const Configs::TowerConf* floor) {
            if (floor->BotType == Configs::BallMachine::None)
                opponents.push_back(AtEqualPower(floor->LayerId, floor->RobotId, players));
        });
    else if (mode == MatchMode::President)
        ChallengeClubchairmanConfManager::ForEach([&](const auto* challenge) {
            opponents.push_back(AtEqualPower(challenge->Id, challenge->Robotid, players));
        });
    else if (mode == MatchMode::Duel)
        RobotNumericConfManager::ForEach([&](const Configs::RobotNumericConf* robot) {
            opponents.push_back(AtEqualPower(robot->Id, robot->Id, players));
        });
    else
        for (const auto& [level, attributes] : players)
            if (const Configs::LevelConf* const row = LevelConfManager::Get(level))
                opponents.push_back({level, row->RobotId, row->RecommendFight, attributes});
    return opponents;
}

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
    int frames = 0;   // logic frames of all matches
    double pace = 0;  // seconds from hit to hit
};

// Plays several matches, each with the next seed. Returns nothing if one of them does not end.
std::optional<Results> PlayMatches(TimedMatch& match, int matches) {
    Results results;
    match.flights = match.flightFrames = 0;
    for (match.seed = 1; match.seed <= matches; ++match.seed) {
        if (!match.Play()) return {};
        results.won += match.isHomeWin;
        results.frames += match.frames;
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
    const auto readMode = [&options](const std::string& name) {
        for (const MatchMode each :
             {MatchMode::Level, MatchMode::Tower, MatchMode::President, MatchMode::Duel}) {
            if (NameOf(each) != name) continue;
            options.mode = each;
            return true;
        }
        return false;
    };
    const std::string error = dev::ReadOptions(arguments, {{"--mode", readMode},
                                                           {"--level", &options.onlyLevel},
                                                           {"--matches", &options.matches},
                                                           {"--more", &options.morePercent}});
    return error.empty() && options.matches < 1 ? "--matches must be at least 1" : error;
}

// Lets players of all styles play against an opponent, and prints the results as one line. Returns
// an error message, empty on success.
std::string MeasureOpponent(const Opponent& opponent, const DifficultyOptions& options) {
    TimedMatch match;
    constexpr int FirstRank = 1;
    const int planId = options.mode == MatchMode::Duel ? FirstRank : opponent.id;
    if (!match.SetMatch(options.mode, planId, opponent.robotId))
        return fmt::format("the tables contain no {} {}", NameOf(options.mode), planId);
    match.plan.robotId = opponent.robotId;  // the tables don't assign opponents to ranks
    match.robot = MakeOpponent(match.plan);
    // Replaces the player from SetMatch(), who has a robot's attributes and skills.
    match.player = {
        .attribute = Multiply(opponent.player, 1 + static_cast<float>(options.morePercent) / 100),
        .id = 100};
    fmt::print("{:5}  {:5}  {:6.0f}", opponent.id, opponent.power, PowerOf(match.player.attribute));
    double pace = 0;
    for (const auto& [style, name] : Styles) {
        match.style = style;
        const std::optional<Results> results = PlayMatches(match, options.matches);
        if (!results) return fmt::format("a match of level {} does not end", opponent.id);
        fmt::print("  {:4.0f}%{:4.1f}", 100.0 * results->won / options.matches,
                   results->frames * 0.02 / 60 / options.matches);
        if (style == PlayStyle::Varies) pace = results->pace;
    }
    fmt::print("  {:4.2f}  {}", pace, match.robot.nickName);
    if (options.mode == MatchMode::Level) fmt::print(": {}", UnlockedBy(opponent.id));
    fmt::print("\n");
    std::fflush(stdout);
    return "";
}

// Prints the table. Returns an error message, empty on success.
std::string MeasureAll(const DifficultyOptions& options) {
    if (std::string error = LoadContent(); !error.empty()) return error;
    const engine::Result<Players> players = ReadPlayers();
    if (!players) return players.error;
    std::vector<Opponent> opponents = OpponentsOf(options.mode, *players);
    if (options.onlyLevel) {
        std::erase_if(opponents, [&](const auto& each) { return each.id != options.onlyLevel; });
        if (opponents.empty())
            return fmt::format("{} {} has no opponent, or {} contains no such level",
                               NameOf(options.mode), options.onlyLevel, PlayersFile);
    }
    fmt::print("level  power  player");
    for (const auto& [style, name] : Styles) fmt::print("{:>11}", name);
    fmt::print("  pace  opponent{}\n",
               options.mode == MatchMode::Level ? ": what the level unlocks" : "");
    for (const Opponent& opponent : opponents)
        if (std::string error = MeasureOpponent(opponent, options); !error.empty()) return error;
    return "";
}

int Difficulty(const std::vector<std::string>& arguments) {
    DifficultyOptions options;
    std::string error = Read(arguments, options);
    if (!error.empty()) return dev::PrintUsage(error, DifficultyUsage);
    engine::Engine engine;
    error = MeasureAll(options);
    if (error.empty()) return 0;
    fmt::print(stderr, "{}\n", error);
    return 2;
}
DEV_COMMAND("difficulty", "[OPTIONS]: prints how often players of different styles win each level",
            Difficulty);

}  // namespace

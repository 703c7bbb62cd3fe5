/*
 * Builds matchups for balance measurements and plays them. Typical players come from a CSV file,
 * keyed by level; OpponentsOf() joins them with the game's tables, either directly by level or
 * scaled to an opponent's power. The tables must be loaded before that, which LoadOpponents()
 * does. SetOpponent() and SetPlayer() then prepare a match, and PlayMatches() runs it over a range
 * of seeds and sums the points.
 */
#include "opponents.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "config/csv.h"
#include "config/power_of.h"
#include "config/tables/challenge_clubchairman_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/robot_numeric_conf.h"
#include "config/tables/tower_conf.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "options.h"
#include "processes.h"
#include "typical_player.h"

namespace dev {

namespace {

struct TypicalPlayer {
    ActorInfoProp attributes;
    std::vector<int> skills;
};
using Players = std::map<int, TypicalPlayer>;  // by level

// An empty text is valid and adds no skills. For "12 7", the first pass reads "12" and removes
// three characters; the second finds no space, so both limits fall back to the size and the loop
// ends.
bool ReadSkills(std::string_view text, std::vector<int>& skills) {
    while (!text.empty()) {
        const std::size_t end = std::min(text.find(' '), text.size());
        if (!ReadNumber(text.substr(0, end), skills.emplace_back())) return false;
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return true;
}

engine::Result<Players> ReadPlayers() {
    const auto text = engine::ReadFile(PlayersFile);
    if (!text) return {{}, text.error};
    Players players;
    Configs::CsvReader reader(*text);
    std::vector<std::string_view> cells;
    reader.Next(cells);  // skips the header
    while (reader.Next(cells)) {
        int level = 0;
        // A row holds the level, one cell per attribute column and the skills, hence the 2. The
        // size is tested first, since a short row would make the accesses by index below invalid.
        bool isValid =
            cells.size() == std::size(AttributeColumns) + 2 && ReadNumber(cells[0], level);
        TypicalPlayer& player = players[level];
        for (std::size_t i = 0; isValid && i < std::size(AttributeColumns); ++i)
            isValid = ReadNumber(cells[i + 1], player.attributes[AttributeColumns[i].second]);
        if (!isValid || !ReadSkills(cells.back(), player.skills))
            return {{},
                    fmt::format("{}:{}: expected {} whole numbers and a list of skills",
                                PlayersFile, reader.Line(), std::size(AttributeColumns) + 1)};
    }
    // AtEqualPower() dereferences the closest player, so an empty map must not get past this
    // point.
    if (players.empty()) return {{}, fmt::format("{} contains no players", PlayersFile)};
    return {players, ""};
}

// Returns an opponent and a player of the same power. It is the typical player with the closest
// power, all attributes multiplied by the same factor.
Opponent AtEqualPower(int id, int robotId, const Players& players) {
    const Configs::RobotNumericConf* const robot = RobotNumericConfManager::Get(robotId);
    const float power = robot ? robot->Power() : 0;
    const auto distance = [&](const auto& player) {
        return std::abs(PowerOf(player.second.attributes) - power);
    };
    // With players of power 100 and 180 and an opponent of 150, the distances are 50 and 30, so
    // the second is taken and multiplied by 150 / 180. On a tie, the lower level wins, because the
    // map is sorted by level and min_element returns the first minimum.
    const TypicalPlayer& closest = std::ranges::min_element(players, {}, distance)->second;
    return {id, robotId, static_cast<int>(std::lround(power)),
            Multiply(closest.attributes, power / PowerOf(closest.attributes)), closest.skills};
}

}  // namespace

// The loop stops before AttributeSpeed, which doesn't count. Multiply() has to cover the same
// range, or scaling would miss attributes that count here.
float PowerOf(const ActorInfoProp& attributes) {
    std::map<int, float> values;
    for (int id = 1; id < static_cast<int>(Configs::Attribute::AttributeSpeed); ++id)
        values[id] = static_cast<float>(attributes[static_cast<Configs::Attribute>(id)]);
    return Configs::PowerOf(values);
}

ActorInfoProp Multiply(ActorInfoProp attributes, float factor) {
    for (int id = 1; id < static_cast<int>(Configs::Attribute::AttributeSpeed); ++id) {
        int& value = attributes[static_cast<Configs::Attribute>(id)];
        value = static_cast<int>(std::lround(static_cast<float>(value) * factor));
    }
    return attributes;
}

// The returned function keeps a reference to the mode, which must outlive it. An unknown name
// leaves the mode unchanged; a known one beyond President is stored but reported as invalid, so
// the value counts only after true.
std::function<bool(const std::string&)> ReadMode(MatchMode& mode) {
    return [&mode](const std::string& name) {
        const std::optional<MatchMode> found = FindMode(name);
        mode = found.value_or(mode);
        return found && *found <= MatchMode::President;
    };
}

engine::Result<std::vector<Opponent>> OpponentsOf(MatchMode mode) {
    const engine::Result<Players> found = ReadPlayers();
    if (!found) return {{}, found.error};
    const Players& players = *found;
    std::vector<Opponent> opponents;
    // The first three modes walk through a table and scale a player to each robot. The others walk
    // through the players instead: a level appears only if the level table contains it too, and
    // its player isn't scaled.
    if (mode == MatchMode::Tower)
        TowerConfManager::ForEach([&](const Configs::TowerConf* floor) {
            if (floor->BotType != Configs::BallMachine::None) return;
            opponents.push_back(AtEqualPower(floor->LayerId, floor->RobotId, players));
            opponents.back().isBoss = floor->EnemyType == Configs::EnemyType::Boss;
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
        for (const auto& [level, player] : players)
            if (const Configs::LevelConf* const row = LevelConfManager::Get(level))
                opponents.push_back({level, row->RobotId, row->RecommendFight, player.attributes,
                                     player.skills, row->EnemyType == Configs::EnemyType::Boss});
    return {opponents, ""};
}

engine::Result<std::vector<Opponent>> LoadOpponents(MatchMode mode, int onlyId) {
    const engine::Engine engine;
    if (std::string error = LoadContent(); !error.empty()) return {{}, error};
    engine::Result<std::vector<Opponent>> opponents = OpponentsOf(mode);
    if (onlyId) std::erase_if(*opponents, [&](const auto& each) { return each.id != onlyId; });
    // Tests for an error first, so that a failure to read the players keeps its own message.
    if (opponents && opponents->empty())
        opponents.error = fmt::format("{} {} has no opponent, or {} contains no such level",
                                      NameOf(mode), onlyId, PlayersFile);
    return opponents;
}

std::string MeasureInProcesses(std::size_t count,
                               const std::function<std::string(std::size_t)>& measure) {
    // Each process reports back only through its exit code: PrintError() writes the details to
    // stderr and returns 0 or 2. The caller therefore gets just a general message.
    const std::vector<int> results = RunInProcesses(static_cast<int>(count), [&](int i) {
        const engine::Engine engine;
        std::string error = LoadContent();
        if (error.empty()) error = measure(static_cast<std::size_t>(i));
        return PrintError(error);
    });
    return std::ranges::count(results, 0) == std::ssize(results)
               ? ""
               : "some matches have failed or taken longer than five minutes";
}

std::string SetOpponent(HeadlessMatch& match, MatchMode mode, const Opponent& opponent) {
    constexpr int FirstRank = 1;
    const int planId = mode == MatchMode::Duel ? FirstRank : opponent.id;
    if (!match.SetMatch(mode, planId, opponent.robotId))
        return fmt::format("the tables contain no {} {}", NameOf(mode), planId);
    match.plan.robotId = opponent.robotId;  // the tables don't assign opponents to ranks
    // Takes the plan as input, so the robot's ID has to be set there before.
    match.robot = MakeOpponent(match.plan);
    // Replaces the player from SetMatch(), who has a robot's attributes and skills.
    match.player = {.attribute = opponent.player, .id = 100};
    // Comes after the assignment above, which replaces the whole player and would discard skills
    // set earlier.
    match.player.InitSkill(opponent.skills);
    return "";
}

void SetPlayer(HeadlessMatch& match, PlayStyle style, const Habits& habits) {
    match.style = style;
    match.habits = habits;
    // A share of 0 counts as not set, so players who follow the marks can't be given exactly 0.
    if (style == PlayStyle::Follows && habits.missShare == 0) match.habits.missShare = 1;
}

void Points::Add(const Points& other) {
    won += other.won;
    lost += other.lost;
    matches += other.matches;
    wonMatches += other.wonMatches;
}

// With the first seed 5 and 3 matches, the seeds are 5, 6 and 7. The player is the home side, so
// its score counts as won. The first failure ends the series and drops the points counted so far.
engine::Result<Points> PlayMatches(HeadlessMatch& match, int firstSeed, int matches) {
    Points points;
    for (match.seed = firstSeed; match.seed < firstSeed + matches; ++match.seed) {
        if (!match.Play()) return {{}, match.Failure()};
        points.won += match.result.homeCourtScore;
        points.lost += match.result.awayCourtScore;
        ++points.matches;
        points.wonMatches += match.isHomeWin;
    }
    return {points, ""};
}

}  // namespace dev

// What matches are played for: story levels, duels, floors of the tower, the president's challenge,
// drills against a ball launcher and the tutorial. Most differences stand in one table; here is
// what it gives for the next match, and what the server hears of its end.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "match/rally/game_data.h"

class RVGameLogic;
namespace Configs {
struct SpecializedTrainingConf;
struct TutorialLevel;
}  // namespace Configs

enum class MatchMode { Level, Duel, Tower, President, Training, Tutorial };

struct MatchPlan {
    MatchMode mode = MatchMode::Level;
    int id = 0;  // the row of the mode's table: level, rank, floor, challenge, drill or guide
    int victoryScore = 0;
    int robotId = 0;                                 // the opponent, where the table names one,
    std::string map;                                 // and the place
    const Configs::TutorialLevel* lesson = nullptr;  // of a floor that teaches
    const Configs::SpecializedTrainingConf* training = nullptr;

    // It lasts until the server has answered to its end, and its logic serves no other match.
    bool isChallenge = false;

    GameType Type() const {
        return lesson                        ? GameType::Train
               : training                    ? GameType::SpecializeTraining
               : mode == MatchMode::Tutorial ? GameType::Guide
                                             : GameType::Normal;
    }
};

// From the tables. None when they lack something; that is logged.
std::optional<MatchPlan> PlanMatch(MatchMode mode, int id);

std::string_view NameOf(MatchMode mode);
std::optional<MatchMode> FindMode(std::string_view name);

enum class MatchResult { Win, Lose, Draw };

// Named as in the requests that end the modes.
struct MatchReport {
    MatchMode mode = MatchMode::Level;
    MatchResult result = MatchResult::Lose;
    int duration = 0;  // seconds
    int selfMatchScore = 0, rivalMatchScore = 0;
    int bossId = 0;  // of a duel
    int smash = 0, keepSmash = 0;
    int errorNum = 0;
    int keepReturn = 0;
    float leftHp = 0;  // the player's stamina, of 1
    int juice = 0;
    int hightBall = 0, lobBall = 0, skyKill = 0;
    int hitNum = 0, earlySwipes = 0;
    std::vector<int> hits;  // of a drill: one for each target that was met
};

MatchReport MakeReport(const MatchPlan& plan, const RVGameLogic& logic);

// The match modes: story levels, duels, tower floors, the president's challenge, drills against a
// ball launcher, and the tutorial. PlanMatch() reads the settings of the next match from the mode's
// table. MakeReport() collects its result for the server.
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
    int id = 0;  // row id: level, rank, floor, challenge, drill or guide
    int victoryScore = 0;
    int robotId = 0;                                 // 0: the table names none
    std::string map;                                 // empty: the table names none
    const Configs::TutorialLevel* lesson = nullptr;  // of a floor that teaches
    const Configs::SpecializedTrainingConf* training = nullptr;

    // The match ends only after the server's response to the result, and its RVGameLogic is not
    // reused.
    bool isChallenge = false;

    GameType Type() const {
        return lesson                        ? GameType::Train
               : training                    ? GameType::SpecializeTraining
               : mode == MatchMode::Tutorial ? GameType::Guide
                                             : GameType::Normal;
    }
};

// Reads a plan from the tables. If data is missing, logs an error and returns nothing.
std::optional<MatchPlan> PlanMatch(MatchMode mode, int id);

std::string_view NameOf(MatchMode mode);
std::optional<MatchMode> FindMode(std::string_view name);

enum class MatchResult { Win, Lose, Draw };

// The result of a match. The fields are named as in the requests that end the modes.
struct MatchReport {
    MatchMode mode = MatchMode::Level;
    MatchResult result = MatchResult::Lose;
    int duration = 0;  // seconds
    int selfMatchScore = 0, rivalMatchScore = 0;
    int bossId = 0;  // only of a duel
    int smash = 0, keepSmash = 0;
    int errorNum = 0;
    int keepReturn = 0;
    float leftHp = 0;  // share of the player's stamina, 0 to 1
    int juice = 0;
    int hightBall = 0, lobBall = 0, skyKill = 0;
    int hitNum = 0, earlySwipes = 0;
    std::vector<int> hits;  // of a drill: a 1 for each target that was hit
};

MatchReport MakeReport(const MatchPlan& plan, const RVGameLogic& logic);

// The match modes: story levels, duels, floors of the tower, challenges of the club's president,
// drills against a ball launcher, and the tutorial. PlanMatch() reads the settings of a match from
// the tables of its mode. MakeReport() collects the result of a match for the server.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "match/rally/game_data.h"
#include "match/rally/game_statistics.h"

class RVGameLogic;
namespace Configs {
struct SpecializedTrainingConf;
struct TutorialLevel;
}  // namespace Configs

enum class MatchMode { Level, Duel, Tower, President, Training, Tutorial };

struct MatchPlan {
    MatchMode mode = MatchMode::Level;
    int id = 0;  // the ID in the mode's table: a level, rank, floor, challenge, drill or guide
    int victoryScore = 0;
    int robotId = 0;  // 0: the mode's table contains no robot
    std::string map;  // the court; empty if the mode's table contains none
    const Configs::TutorialLevel* lesson = nullptr;  // null except for training floors
    const Configs::SpecializedTrainingConf* training = nullptr;

    // True if the hint on the map advises clears. Players who don't smash then make no mistake.
    bool areClearsAdvised = false;

    // True for floors of the tower and for challenges of the club's president. These matches only
    // end when the server has responded to their result, and each needs a new RVGameLogic.
    bool isChallenge = false;

    GameType Type() const {
        return lesson                        ? GameType::Train
               : training                    ? GameType::SpecializeTraining
               : mode == MatchMode::Tutorial ? GameType::Guide
                                             : GameType::Normal;
    }
};

// Reads the settings of a match from the tables. If data is missing, logs an error and returns
// nothing.
std::optional<MatchPlan> PlanMatch(MatchMode mode, int id);

std::string_view NameOf(MatchMode mode);
std::optional<MatchMode> FindMode(std::string_view name);

enum class MatchResult { Win, Lose, Draw };

// The result of a match, with statistics about the player. The fields have the same names as in the
// requests that report the result to the server.
struct MatchReport {
    MatchMode mode = MatchMode::Level;
    MatchResult result = MatchResult::Lose;
    int duration = 0;  // seconds
    int selfMatchScore = 0, rivalMatchScore = 0;
    int bossId = 0;  // only for duels
    int smash = 0, keepSmash = 0;
    int errorNum = 0;
    int keepReturn = 0;
    float leftHp = 0;  // the player's remaining stamina, from 0 to 1
    int juice = 0;
    int hightBall = 0, lobBall = 0, skyKill = 0;
    int hitNum = 0;
    LostBy lostMostBy = LostBy::Nothing;
    ReturnCounts returns;
    std::vector<int> hits;  // only for drills: contains a 1 for each target that was hit
};

MatchReport MakeReport(const MatchPlan& plan, const RVGameLogic& logic);

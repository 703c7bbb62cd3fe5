// The triggers of skills, by their number in the table.
#pragma once

#include <span>

#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

namespace BattleSkill {

// The events and counters that triggers check.
struct SkillCache {
    struct Side {
        int singleHitNum = 0;  // hits in this rally
        int totalHitNum = 0;
        int score = 0;
        int drinkNum = 0;
    };
    Side home, away;
    bool battleStart = false;   // only while the start of the match is checked
    bool singleFinish = false;  // only while the end of a rally is checked
    HitInfo hitInfo;            // only while a hit is checked
    bool isHomeFieldWin = false;
    int scoreRound = 0;  // finished rallies
    int hitRound = 0;    // hits of both players
};

// The data for checking one trigger of a skill.
struct TriggerContext {
    const SkillCache& cache;
    const RVGameLogic& gameLogic;
    const Actor& owner;
    int judgeObject;  // 1: the owner, 2: the opponent, 0: both, if the trigger allows it
    int num1, num2;

    bool IsHomeJudged() const;
    const SkillCache::Side& Side() const { return IsHomeJudged() ? cache.home : cache.away; }
    const SkillCache::Side& OtherSide() const { return IsHomeJudged() ? cache.away : cache.home; }
    const Actor& JudgedActor() const;
    const Actor& OtherActor() const;
};

struct TriggerType {
    int type;
    bool (*isTrue)(const TriggerContext&);
    bool namesAttribute = false;  // num1 is an attribute
};

// Returns null if the number is unknown.
const TriggerType* FindTrigger(int type);

}  // namespace BattleSkill

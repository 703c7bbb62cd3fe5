// The conditions under which skills act, by their numbers in the table.
#pragma once

#include <span>

#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

namespace BattleSkill {

// What the conditions look at.
struct SkillCache {
    struct Side {
        int singleHitNum = 0;  // hits in this rally
        int totalHitNum = 0;
        int score = 0;
        int drinkNum = 0;
    };
    Side home, away;
    bool battleStart = false;   // only while the start is judged,
    bool singleFinish = false;  // the end of a rally,
    HitInfo hitInfo;            // or a hit
    bool isHomeFieldWin = false;
    int scoreRound = 0;  // rallies that are over
    int hitRound = 0;    // hits of both sides
};

// One condition of a skill at one moment.
struct Judging {
    const SkillCache& cache;
    const RVGameLogic& gameLogic;
    const Actor& owner;
    int judgeObject;  // 1 the owner, 2 the opponent; 0 both, where that makes sense
    int num1, num2;

    bool IsHomeJudged() const;
    const SkillCache::Side& Side() const { return IsHomeJudged() ? cache.home : cache.away; }
    const SkillCache::Side& OtherSide() const { return IsHomeJudged() ? cache.away : cache.home; }
    const Actor& Judged() const;
    const Actor& Other() const;
};

struct TriggerType {
    int type;
    bool (*isTrue)(const Judging&);
    bool namesAttribute = false;  // in its first number
};

// Null for a number that has no meaning.
const TriggerType* FindTrigger(int type);

}  // namespace BattleSkill

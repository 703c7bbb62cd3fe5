// The types of triggers that activate skills, by their number in the table Skill.
#pragma once

#include <span>

#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

namespace BattleSkill {

// The events and counters of the match that triggers check. The data of an event is only set while
// skills are checked because of this event.
struct SkillCache {
    struct Side {
        int singleHitNum = 0;  // hits in this rally
        int totalHitNum = 0;
        int drinkNum = 0;
    };
    Side home, away;
    bool battleStart = false;   // true while skills are checked at the start of the match
    bool singleFinish = false;  // true while skills are checked at the end of a rally
    HitInfo hitInfo;            // the hit after which skills are checked; otherwise empty
    bool isHomeFieldWin = false;
    int scoreRound = 0;  // finished rallies
    int hitRound = 0;    // hits of both players
};

// The data that a trigger needs for its check. Triggers check the actions of one actor, who is
// called the judged actor here: the owner of the skill or the opponent, depending on judgeObject.
struct TriggerContext {
    const SkillCache& cache;
    const RVGameLogic& gameLogic;
    const Actor& owner;
    int judgeObject;  // 1: the skill's owner, 2: the opponent, 0: both, if the trigger allows it
    int num1, num2;

    bool IsHomeJudged() const;
    const SkillCache::Side& Side() const { return IsHomeJudged() ? cache.home : cache.away; }
    const Actor& JudgedActor() const;
    const Actor& OtherActor() const;
};

struct TriggerType {
    int type;
    bool (*isTrue)(const TriggerContext&);
    bool namesAttribute = false;  // true: num1 is the ID of an attribute
};

// Returns a trigger type by its number, or null if it is unknown.
const TriggerType* FindTrigger(int type);

}  // namespace BattleSkill

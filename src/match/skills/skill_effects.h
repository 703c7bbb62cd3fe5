// What skills do, by its numbers in the table.
#pragma once

class Actor;

namespace BattleSkill {

class ActorSkills;
struct SkillBase;
struct SkillComb;

struct Acting {
    ActorSkills& skills;
    SkillComb& skill;
    SkillBase& effect;
    Actor& target;
    Actor& opponent;  // the owner's
};

struct EffectType {
    int type;
    void (*start)(const Acting&) = nullptr;
    void (*end)(const Acting&) = nullptr;
    bool namesAttribute = false;  // in its first number
};

// Null for a number that has no meaning.
const EffectType* FindEffect(int type);

}  // namespace BattleSkill

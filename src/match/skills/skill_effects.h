// The types of effects that skills can have, by their number in the table SkillEffect.
#pragma once

class Actor;

namespace BattleSkill {

class ActorSkills;
struct SkillBase;
struct SkillComb;

struct EffectContext {
    ActorSkills& skills;
    SkillComb& skill;
    SkillBase& effect;
    Actor& target;
    Actor& opponent;  // the opponent of the skill's owner
};

struct EffectType {
    int type;
    void (*start)(const EffectContext&) = nullptr;
    void (*end)(const EffectContext&) = nullptr;
    bool namesAttribute = false;  // true: num1 is the ID of an attribute
};

// Returns an effect type by its number, or null if it is unknown.
const EffectType* FindEffect(int type);

}  // namespace BattleSkill

/*
 * Maps the effect numbers of the table SkillEffect to functions that start and end an effect.
 * ActorSkills looks them up with FindEffect() and calls them with a context. Some of them call
 * back into ActorSkills to end skills or start a drink.
 */
#include "match/skills/skill_effects.h"

#include "config/tables/skill.h"
#include "match/actors/actor.h"
#include "match/skills/actor_skills.h"

namespace BattleSkill {
namespace {

using Context = const EffectContext&;
using Configs::Skill;

// Sign is 1 at the start and -1 at the end, so the end takes back exactly what the start added.
template <int Sign>
void AddToAttribute(Context c) {
    const auto attribute = static_cast<Configs::Attribute>(c.effect.num1);
    c.target.actorInfo.attribute.Add(attribute, Sign * c.effect.num2);
    c.skills.LogAttributes();
}

// Ends what is running but doesn't stop the skill from being activated again; Disable() does that
// too.
template <int Skill::*Column>
void Remove(Context c) {
    for (SkillComb& skill : c.skills.Of(c.opponent).skills)
        if (skill.skillConf->*Column == c.effect.num1) c.skills.RemoveAll(skill);
}

template <int Skill::*Column, auto Disabled>
void Disable(Context c) {
    (c.skills.Of(c.opponent).*Disabled).insert(c.effect.num1);
    Remove<Column>(c);
}

template <auto Disabled>
void Enable(Context c) {
    // Erases one entry through its iterator. Erasing by value would drop all equal entries and
    // lift other disabling effects that still run.
    auto& disabled = c.skills.Of(c.opponent).*Disabled;
    if (const auto found = disabled.find(c.effect.num1); found != disabled.end())
        disabled.erase(found);
}

constexpr EffectType Effects[] = {
    {1, AddToAttribute<1>, AddToAttribute<-1>, true},
    {2, AddToAttribute<1>, AddToAttribute<-1>, true},
    {3, Remove<&Skill::SkillGroup>},
    {4, Remove<&Skill::SkillId>},
    {5, Disable<&Skill::SkillGroup, &ActorSkillContent::disabledTypes>,
     Enable<&ActorSkillContent::disabledTypes>},
    {6, Disable<&Skill::SkillId, &ActorSkillContent::disabledSkills>,
     Enable<&ActorSkillContent::disabledSkills>},
    {7, [](Context c) { c.skills.StartRecover(c.skill, c.effect, c.target); }},
    // FlySmash and SmashEffect need no functions, because the match checks them with
    // ActorInfo::HasSkillEffectType().
    {static_cast<int>(SkillEffectType::FlySmash)},
    {static_cast<int>(SkillEffectType::SmashEffect)},
};

}  // namespace

// Returns null for an unknown number, which is how invalid rows are detected.
const EffectType* FindEffect(int type) {
    const auto found = std::ranges::find(Effects, type, &EffectType::type);
    return found == std::end(Effects) ? nullptr : found;
}

}  // namespace BattleSkill

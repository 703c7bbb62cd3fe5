#include "match/skills/skill_effects.h"

#include "config/tables/skill.h"
#include "match/actors/actor.h"
#include "match/skills/actor_skills.h"

namespace BattleSkill {
namespace {

using A = const Acting&;
using Configs::Skill;

template <int Sign>
void AddToAttribute(A a) {
    const auto attribute = static_cast<Configs::Attribute>(a.effect.num1);
    a.target.actorInfo.attribute.Add(attribute, Sign * a.effect.num2);
    a.skills.LogAttributes();
}

template <int Skill::*Column>
void Remove(A a) {
    for (SkillComb& skill : a.skills.Of(a.opponent).skills)
        if (skill.skillConf->*Column == a.effect.num1) a.skills.RemoveAll(skill);
}

template <int Skill::*Column, auto Disabled>
void Disable(A a) {
    (a.skills.Of(a.opponent).*Disabled).insert(a.effect.num1);
    Remove<Column>(a);
}

template <auto Disabled>
void Enable(A a) {
    auto& disabled = a.skills.Of(a.opponent).*Disabled;
    if (const auto found = disabled.find(a.effect.num1); found != disabled.end())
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
    {7, [](A a) { a.skills.StartRecover(a.skill, a.effect, a.target); }},
    // These have no functions, because matches check them with ActorInfo::HasSkillEffectType().
    {static_cast<int>(SkillEffectType::FlySmash)},
    {static_cast<int>(SkillEffectType::SmashEffect)},
};

}  // namespace

const EffectType* FindEffect(int type) {
    const auto found = std::ranges::find(Effects, type, &EffectType::type);
    return found == std::end(Effects) ? nullptr : found;
}

}  // namespace BattleSkill

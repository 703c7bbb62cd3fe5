// The special skills of the actors in a match. If all triggers of a skill are true and nothing
// blocks the skill, it is activated: its effects change one or both actors for the rest of the
// match, or for a number of rallies or hits. The tables Skill and SkillEffect define the triggers
// and the effects.
#pragma once

#include <array>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/tasks/life.h"
#include "match/skills/skill_triggers.h"

namespace Configs {
struct Skill;
struct SkillEffect;
}  // namespace Configs

namespace BattleSkill {

struct EffectType;

struct SkillTrigger {
    const TriggerType* type;
    int num1, num2;
};

struct SkillBase {
    const EffectType* type;
    int num1, num2;
    // True while the view shows that the actor drinks. After that, the actor gets its stamina back.
    bool isWaitingRecover = false;
};

// The effects of one row of the table SkillEffect. They can be active several times at once.
struct SkillEffectComb {
    const Configs::SkillEffect* effectConf = nullptr;
    std::vector<SkillBase> effects{};
    // One number for each activation that is still in effect: the rallies or hits since its start.
    // If the table says so, a new activation sets all numbers to 0.
    std::vector<int> leftNum{};
};

struct SkillComb {
    Actor* actor;  // the owner of the skill
    const Configs::Skill* skillConf;
    std::vector<SkillTrigger> triggers;
    std::vector<SkillEffectComb> effectCombs;
    int triggerNum = 0;  // how often the skill was activated
    // The earliest time at which the skill can be activated again: the number of rallies or,
    // depending on the skill, of hits since the start of the match.
    int nextTriggerIntervalNum = 0;
};

struct ActorSkillContent {
    std::vector<SkillComb> skills;
    // The groups and the IDs of skills that the opponent has disabled. Each effect that disables a
    // skill adds an entry, and removes this entry when it ends.
    std::multiset<int> disabledTypes, disabledSkills;
};

class ActorSkills : public engine::Owner {
  public:
    explicit ActorSkills(RVGameLogic& gameLogic) : gameLogic_(gameLogic) {}

    // Prepares a new match: removes all skills and adds those of the home player.
    void Reset();
    // Removes all skills and counters.
    void Clear();
    // Adds a skill to an actor. If its rows in the tables are invalid, logs an error and ignores
    // the skill.
    void AddSkill(Actor& actor, int skillId);

    void OnBattleStart();
    void OnPlayerHit(const HitInfo& info);
    void OnSingleFinish();
    void OnDrink(const Actor& actor);

    const SkillCache& Cache() const { return cache_; }
    ActorSkillContent& Of(const Actor& actor);
    // Ends all active effects of a skill.
    void RemoveAll(SkillComb& skill);
    // Shows that the actor drinks. Its stamina recovers when the view has shown the drink.
    void StartRecover(SkillComb& skill, SkillBase& effect, Actor& target);
    void LogAttributes() const;

  private:
    // Index 0 is the away actor, index 1 the home actor.
    using Contents = std::array<ActorSkillContent, 2>;

    void CheckSkillState();
    bool IsAllSatisfied(const SkillComb& skill) const;
    // Returns why the skill can't be activated now, or an empty string if it can.
    std::string BlockingReason(const SkillComb& skill);
    void Activate(SkillComb& skill);
    void AddStack(SkillComb& skill, SkillEffectComb& comb);
    void RemoveStack(SkillComb& skill, SkillEffectComb& comb);
    void Apply(SkillComb& skill, SkillEffectComb& comb, bool isStart);
    void CountDuration(int durationType, int unit);
    void OnDrinkFinish();
    // Returns how much stamina a drink restores. Bonuses from other drinks don't count.
    int RecoveredStamina(const SkillEffectComb& drink, const Actor& drinker);

    RVGameLogic& gameLogic_;
    SkillCache cache_;
    std::shared_ptr<Contents> contents_ = std::make_shared<Contents>();
};

}  // namespace BattleSkill

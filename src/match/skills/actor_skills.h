// The special skills of the players in a match. When all triggers of a skill are true and nothing
// blocks it, its effects change one or both players: for the rest of the match, or for a number of
// rallies or hits. The config tables define the triggers and the effects.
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
    bool isWaitingRecover = false;  // until the drink has been shown
};

// One row of effects. It can be active several times at once.
struct SkillEffectComb {
    const Configs::SkillEffect* effectConf = nullptr;
    std::vector<SkillBase> effects{};
    std::vector<int> leftNum{};  // for each time: the rallies or hits since its start
};

struct SkillComb {
    Actor* actor;  // the owner
    const Configs::Skill* skillConf;
    std::vector<SkillTrigger> triggers;
    std::vector<SkillEffectComb> effectCombs;
    int triggerNum = 0;              // how often it was activated
    int nextTriggerIntervalNum = 0;  // the first rally or hit in which it can act again
};

struct ActorSkillContent {
    std::vector<SkillComb> skills;
    // The groups and the ids of skills that the opponent has disabled.
    std::multiset<int> disabledTypes, disabledSkills;
};

class ActorSkills : public engine::Owner {
  public:
    explicit ActorSkills(RVGameLogic& gameLogic) : gameLogic_(gameLogic) {}

    // Starts a match with the skills of the home player.
    void Reset();
    // Removes all skills and counters.
    void Clear();
    // If the tables of a skill are wrong, logs an error and leaves it out.
    void AddSkill(Actor& actor, int skillId);

    void OnBattleStart();
    void OnPlayerHit(const HitInfo& info);
    void OnSingleFinish();
    void OnDrink(const Actor& actor);

    const SkillCache& Cache() const { return cache_; }
    ActorSkillContent& Of(const Actor& actor);
    // Ends all active effects of a skill.
    void RemoveAll(SkillComb& skill);
    // Starts a drink. The actor recovers when the drink has been shown.
    void StartRecover(SkillComb& skill, SkillBase& effect, Actor& target);
    void LogAttributes() const;

  private:
    using Contents = std::array<ActorSkillContent, 2>;  // away, home

    void CheckSkillState();
    bool IsAllSatisfied(const SkillComb& skill) const;
    std::string BlockingReason(const SkillComb& skill);  // why it can't act now, or empty
    void Activate(SkillComb& skill);
    void AddStack(SkillComb& skill, SkillEffectComb& comb);
    void RemoveStack(SkillComb& skill, SkillEffectComb& comb);
    void Apply(SkillComb& skill, SkillEffectComb& comb, bool isStart);
    void CountDuration(int durationType, int unit);
    void OnDrinkFinish();
    // Returns the stamina that a drink restores, without the bonus from other drinks.
    int RecoveredStamina(const SkillEffectComb& drink, const Actor& drinker);

    RVGameLogic& gameLogic_;
    SkillCache cache_;
    std::shared_ptr<Contents> contents_ = std::make_shared<Contents>();
};

}  // namespace BattleSkill

// The skills of the players in one match. A skill watches the match; when all of its conditions
// hold and nothing stands against it, its effects change one player or both: for the rest of the
// match, for some rallies or for some hits. What it watches for and does, the tables say.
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
    bool isWaitingRecover = false;  // for the drink to be shown
};

// One row of effects, in force as often as it has counters.
struct SkillEffectComb {
    const Configs::SkillEffect* effectConf = nullptr;
    std::vector<SkillBase> effects{};
    std::vector<int> leftNum{};  // rallies or hits since each began
};

struct SkillComb {
    Actor* actor;  // whose it is
    const Configs::Skill* skillConf;
    std::vector<SkillTrigger> triggers;
    std::vector<SkillEffectComb> effectCombs;
    int triggerNum = 0;              // how often it acted
    int nextTriggerIntervalNum = 0;  // the rally or hit from which on it may act again
};

struct ActorSkillContent {
    std::vector<SkillComb> skills;
    // What the opponent keeps from acting: groups, and skills of all levels.
    std::multiset<int> disabledTypes, disabledSkills;
};

class ActorSkills : public engine::Owner {
  public:
    explicit ActorSkills(RVGameLogic& gameLogic) : gameLogic_(gameLogic) {}

    // For a new match, with the skills of the home player.
    void Reset();
    // Nothing is left of the match.
    void Clear();
    // A skill that the tables describe wrongly is left out.
    void AddSkill(Actor& actor, int skillId);

    void OnBattleStart();
    void OnPlayerHit(const HitInfo& info);
    void OnSingleFinish();
    void OnDrink(const Actor& actor);

    const SkillCache& Cache() const { return cache_; }
    ActorSkillContent& Of(const Actor& actor);
    // Ends all effects of a skill.
    void RemoveAll(SkillComb& skill);
    // A drink is shown before it does good.
    void StartRecover(SkillComb& skill, SkillBase& effect, Actor& target);
    void LogAttributes() const;

  private:
    using Contents = std::array<ActorSkillContent, 2>;  // away, home

    void CheckSkillState();
    bool IsAllSatisfied(const SkillComb& skill) const;
    std::string Refusal(const SkillComb& skill);  // why it does not act now; empty when it does
    void Activate(SkillComb& skill);
    void AddStack(SkillComb& skill, SkillEffectComb& comb);
    void RemoveStack(SkillComb& skill, SkillEffectComb& comb);
    void Apply(SkillComb& skill, SkillEffectComb& comb, bool isStart);
    void CountDuration(int durationType, int unit);
    void OnDrinkFinish();
    // Without what other drinks add to the same attribute.
    int RecoveredBy(const SkillEffectComb& drink, const Actor& drinker);

    RVGameLogic& gameLogic_;
    SkillCache cache_;
    std::shared_ptr<Contents> contents_ = std::make_shared<Contents>();
};

}  // namespace BattleSkill

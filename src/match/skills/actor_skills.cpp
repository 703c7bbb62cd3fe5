/*
 * Runs the skills of both actors on the events of a match. An event such as a hit updates the
 * counters and flags in cache_, then CheckSkillState() tests the triggers, BlockingReason()
 * applies limits and chance, and Activate() starts the effects through AddStack() and Apply().
 * CountDuration() ages running effects and ends them through RemoveStack(), which calls their end
 * functions. Reset() has to come before the events of a match, because it empties this state,
 * listens for the end of drinks and adds the home player's skills.
 */
#include "match/skills/actor_skills.h"

#include "config/tables/skill.h"
#include "config/tables/skill_effect.h"
#include "core/events/match_events.h"
#include "engine/tasks/random.h"
#include "match/match_log.h"
#include "match/rally/game_logic.h"
#include "match/skills/skill_effects.h"

namespace BattleSkill {
namespace {

// The duration of an effect is counted in rallies or in hits. With any other DurationType, the
// effect lasts until it is removed.
enum Duration { Rallies = 2, Hits = 3 };

// Returns a number that belongs to a trigger or an effect, or 0 if the table contains none.
int NumberAt(const std::vector<int>& numbers, std::size_t i) {
    return i < numbers.size() ? numbers[i] : 0;
}

// Returns an error if a row contains an unknown trigger or effect, or an unknown attribute.
// Otherwise returns an empty string.
template <class Type>
std::string FindError(const char* what, const Type* (*find)(int), const std::vector<int>& types,
                      const std::vector<int>& nums1) {
    for (std::size_t i = 0; i < types.size(); ++i) {
        const Type* const type = find(types[i]);
        if (!type) return fmt::format("invalid skill {}: {}", what, types[i]);
        const int last = static_cast<int>(Configs::Attribute::AttributeSpeedRatio);
        const int attribute = NumberAt(nums1, i);
        // A number that the row leaves out arrives here as 0 and is rejected, so a type that names
        // an attribute can't do without one.
        if (type->namesAttribute && (attribute < 1 || attribute > last))
            return fmt::format("unknown attribute {}", attribute);
    }
    return "";
}

// Checks the triggers first, then each effect row, and stops at the first error. Build() relies on
// this check: it dereferences the rows and stores the types that it finds without testing them for
// null.
std::string FindError(const Configs::Skill* row) {
    if (!row) return "it is not in the table Skill";
    std::string error = FindError("trigger type", FindTrigger, row->TriggerType, row->TriggerNum1);
    for (const int id : row->SkillEffectId) {
        if (!error.empty()) break;
        const Configs::SkillEffect* const effect = SkillEffectManager::Get(id);
        error = effect ? FindError("effect", FindEffect, effect->EffectType, effect->EffectNum1)
                       : fmt::format("effect {} is not in the table SkillEffect", id);
    }
    return error;
}

SkillComb Build(Actor& actor, const Configs::Skill& row) {
    SkillComb skill{&actor, &row, {}, {}};
    for (std::size_t i = 0; i < row.TriggerType.size(); ++i) {
        RVGameLog::Log("[Skill] add trigger id: {}", row.TriggerType[i]);
        skill.triggers.push_back({FindTrigger(row.TriggerType[i]), NumberAt(row.TriggerNum1, i),
                                  NumberAt(row.TriggerNum2, i)});
    }
    for (const int id : row.SkillEffectId) {
        const Configs::SkillEffect& effect = *SkillEffectManager::Get(id);
        // The reference stays valid in the inner loop, because that loop adds to comb.effects and
        // not to skill.effectCombs.
        SkillEffectComb& comb = skill.effectCombs.emplace_back(&effect);
        for (std::size_t i = 0; i < effect.EffectType.size(); ++i) {
            RVGameLog::Log("[Skill] add effect id: {}, effectType: {}", id, effect.EffectType[i]);
            comb.effects.push_back({FindEffect(effect.EffectType[i]),
                                    NumberAt(effect.EffectNum1, i),
                                    NumberAt(effect.EffectNum2, i)});
        }
    }
    return skill;
}

// Returns how much these effects have added to AttributeRecover, the stamina that a drink restores.
// Returns 0 if they are not the effects of a drink.
int RecoverBonusOf(const SkillEffectComb& comb) {
    // The sum can't be judged before the loop ends, because the Recover effect may come after the
    // bonus in the row. Each active stack counts: a bonus of 5 with three numbers in leftNum gives
    // 15.
    bool isDrink = false;
    int added = 0;
    for (const SkillBase& effect : comb.effects) {
        const auto type = static_cast<SkillEffectType>(effect.type->type);
        isDrink |= type == SkillEffectType::Recover;
        if (type == SkillEffectType::AttributeValue &&
            effect.num1 == static_cast<int>(Configs::Attribute::AttributeRecover))
            added += effect.num2 * static_cast<int>(comb.leftNum.size());
    }
    return isDrink ? added : 0;
}

}  // namespace

// The home actor must exist already, since it is dereferenced without a test.
void ActorSkills::Reset() {
    Clear();
    gameLogic_.Dispatcher().Register(EventsDef::ON_DRINK_FINISH, this, &ActorSkills::OnDrinkFinish);
    Actor* const home = gameLogic_.actorMgr.GetHomeFieldActor();
    for (const Configs::Skill* skill : home->actorInfo.skillList) AddSkill(*home, skill->Id);
}

// Makes a new object instead of emptying the old one, so that a loop which holds the old one can
// finish over intact vectors.
void ActorSkills::Clear() {
    cache_ = {};
    contents_ = std::make_shared<Contents>();
}

// The reference belongs to the current contents_. Don't keep it across a call that may end the
// match.
ActorSkillContent& ActorSkills::Of(const Actor& actor) {
    return (*contents_)[actor.isHomeCourt];
}

// Must not run inside a loop over the same actor's skills, because push_back() can move the
// elements. A skill that the actor already has is skipped silently.
void ActorSkills::AddSkill(Actor& actor, int skillId) {
    std::vector<SkillComb>& skills = Of(actor).skills;
    if (std::ranges::any_of(skills, [&](auto& skill) { return skill.skillConf->Id == skillId; }))
        return;
    const Configs::Skill* const row = SkillManager::Get(skillId);
    if (const std::string error = FindError(row); !error.empty())
        return engine::Log::Error("Match", "[Skill] skill {} is ignored: {}", skillId, error);
    RVGameLog::Log("[Skill] add: {}", skillId);
    skills.push_back(Build(actor, *row));
}

// The flag is true during this one check, so triggers that wait for the start of the battle can't
// fire on later events.
void ActorSkills::OnBattleStart() {
    LogAttributes();
    cache_.battleStart = true;
    CheckSkillState();
    cache_.battleStart = false;
}

void ActorSkills::OnPlayerHit(const HitInfo& info) {
    // Durations are counted before the triggers are checked, so an effect that this hit starts
    // begins at 0 and doesn't age at once. The unit is 2 because the hits of both actors count.
    CountDuration(Hits, 2);
    const bool isHome = gameLogic_.actorMgr.IsHomeField(info.hitActorID);
    SkillCache::Side& side = isHome ? cache_.home : cache_.away;
    ++side.singleHitNum;
    ++side.totalHitNum;
    ++cache_.hitRound;
    cache_.hitInfo = info;
    CheckSkillState();
    // Triggers that run on other events must find an empty hit, not the last one.
    cache_.hitInfo = {};
}

void ActorSkills::OnSingleFinish() {
    ++cache_.scoreRound;
    CountDuration(Rallies, 1);
    // Cleared before the check, so triggers at the end of a rally see 0 hits for it. totalHitNum
    // keeps counting.
    cache_.home.singleHitNum = cache_.away.singleHitNum = 0;
    cache_.isHomeFieldWin = gameLogic_.badmintonLogic.lastFinishState.isHomeFieldWin;
    cache_.singleFinish = true;
    CheckSkillState();
    cache_.singleFinish = false;
}

void ActorSkills::OnDrink(const Actor& actor) {
    ++(actor.isHomeCourt ? cache_.home : cache_.away).drinkNum;
    CheckSkillState();
}

// Event listeners may end the match, which replaces contents_. The loops below keep the old object
// alive until they have finished.
void ActorSkills::CheckSkillState() {
    const std::shared_ptr<Contents> contents = contents_;
    for (const bool isHome : {true, false})
        for (SkillComb& skill : (*contents)[isHome].skills) {
            // An earlier activation has ended the match, so the remaining skills belong to the old
            // one and must not start.
            if (contents != contents_) return;
            if (!IsAllSatisfied(skill)) continue;
            if (const std::string reason = BlockingReason(skill); !reason.empty())
                RVGameLog::Log("[Skill] 技能 {} {}", skill.skillConf->Id, reason);
            else
                Activate(skill);
        }
}

bool ActorSkills::IsAllSatisfied(const SkillComb& skill) const {
    // A skill without triggers passes, because all_of() is true for an empty list. Then only
    // BlockingReason() holds it back.
    return std::ranges::all_of(skill.triggers, [&](const SkillTrigger& trigger) {
        return trigger.type->isTrue({cache_, gameLogic_, *skill.actor, skill.skillConf->JudgeObject,
                                     trigger.num1, trigger.num2});
    });
}

std::string ActorSkills::BlockingReason(const SkillComb& skill) {
    const Configs::Skill& row = *skill.skillConf;
    const ActorSkillContent& own = Of(*skill.actor);
    const int round = row.IntervalType == 0 ? cache_.scoreRound : cache_.hitRound;
    if (round < skill.nextTriggerIntervalNum) return "因间隔未能激活";
    if (own.disabledSkills.contains(row.SkillId)) return "因id被禁用未能激活";
    if (own.disabledTypes.contains(row.SkillGroup)) return "因类型被禁用未能激活";
    if (skill.triggerNum >= row.TriggerTime) return "因超出触发次数未能激活";
    // The roll comes last, so a number is drawn only if nothing else blocks the skill. With a
    // TriggerPro of 30, a roll of 29 passes and 30 fails.
    const int roll = engine::Random::Range(0, 100);
    return roll < row.TriggerPro ? "" : fmt::format("因概率未能激活 ({}/{})", roll, row.TriggerPro);
}

void ActorSkills::Activate(SkillComb& skill) {
    const Configs::Skill& row = *skill.skillConf;
    RVGameLog::Log("[Skill] {} 激活", row.Id);
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_SKILL_ACTIVE, row.Id);
    // Must be counted before the effects start, because StartRecover() reports TriggerTime minus
    // this number as the activations left: 3 - 1 = 2 after the first of three.
    ++skill.triggerNum;
    if (row.IntervalType == 0) skill.nextTriggerIntervalNum = cache_.scoreRound + row.Interval;
    // hitRound counts the hits of both actors, so an interval is doubled. With an Interval of 3, a
    // skill activated at hit 7 is blocked until hit 13.
    if (row.IntervalType == 1) skill.nextTriggerIntervalNum = cache_.hitRound + 2 * row.Interval;
    for (SkillEffectComb& comb : skill.effectCombs) AddStack(skill, comb);
}

void ActorSkills::AddStack(SkillComb& skill, SkillEffectComb& comb) {
    const Configs::SkillEffect& row = *comb.effectConf;
    // A StackNum of -1 means no limit. A full stack returns before the reset below, so its counts
    // go on unchanged.
    if (row.StackNum != -1 && std::ssize(comb.leftNum) >= row.StackNum) return;
    comb.leftNum.push_back(0);
    // Restarts the older activations together with the new one: counts of 2 and 1 become 0, 0 and
    // 0.
    if (row.StackType == 0) std::ranges::fill(comb.leftNum, 0);
    Apply(skill, comb, true);
    RVGameLog::Log("[Skill] effect生效 {}, 生效次数： {}/{}", row.Id, comb.leftNum.size(),
                   row.StackNum);
}

// Undoes one activation. The caller must already have taken its number out of leftNum.
void ActorSkills::RemoveStack(SkillComb& skill, SkillEffectComb& comb) {
    RVGameLog::Log("[Skill] effect失效 {}, 生效次数： {}/{}", comb.effectConf->Id,
                   comb.leftNum.size(), comb.effectConf->StackNum);
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_SKILL_INACTIVE, skill.skillConf->Id);
    Apply(skill, comb, false);
}

void ActorSkills::RemoveAll(SkillComb& skill) {
    for (SkillEffectComb& comb : skill.effectCombs) {
        RVGameLog::Log("[Skill] 技能效果 {} 被强行移除", comb.effectConf->Id);
        while (!comb.leftNum.empty()) {
            // Removing the number first guarantees that the loop ends, whatever the listeners and
            // end functions do.
            comb.leftNum.pop_back();
            RemoveStack(skill, comb);
        }
    }
}

// EffectObject selects the targets: 0 both actors, 1 the owner, 2 the opponent. With 0 the
// function runs twice, at the start and again at the end, so both stay balanced. The last argument
// is the owner's opponent in either case.
void ActorSkills::Apply(SkillComb& skill, SkillEffectComb& comb, bool isStart) {
    Actor* const opponent = gameLogic_.actorMgr.GetActor(!skill.actor->isHomeCourt);
    if (!opponent) return;  // an event listener has ended the match
    for (SkillBase& effect : comb.effects) {
        const auto act = isStart ? effect.type->start : effect.type->end;
        // Some effects have no end function or no functions at all.
        if (!act) continue;
        const int object = comb.effectConf->EffectObject;
        if (object == 0 || object == 1) act({*this, skill, effect, *skill.actor, *opponent});
        if (object == 0 || object == 2) act({*this, skill, effect, *opponent, *opponent});
    }
}

// Ages the effects of one duration type by one event. With a DurationNum of 1 and a unit of 2, an
// effect started at hit 10 has count 1 at hit 11 and ends at hit 12.
void ActorSkills::CountDuration(int durationType, int unit) {
    const std::shared_ptr<Contents> contents = contents_;
    for (const bool isHome : {true, false})
        for (SkillComb& skill : (*contents)[isHome].skills)
            for (SkillEffectComb& comb : skill.effectCombs) {
                if (comb.effectConf->DurationType != durationType) continue;
                for (int& count : comb.leftNum) ++count;
                const auto ended = std::erase_if(comb.leftNum, [&](int count) {
                    return count >= comb.effectConf->DurationNum * unit;
                });
                // The ended numbers are already erased, so each pass undoes one of them. Which one
                // doesn't matter, since all activations of a row have the same effects.
                for (std::size_t i = 0; i < ended; ++i) RemoveStack(skill, comb);
            }
}

void ActorSkills::StartRecover(SkillComb& skill, SkillBase& effect, Actor& target) {
    RVGameLog::Log("[Skill] 触发了喝水！");
    // Must be set before OnDrinkFinish() can run, directly or through the event, because that
    // method restores stamina only for marked effects.
    effect.isWaitingRecover = true;
    EventDispatcher& events = gameLogic_.Dispatcher();
    // In a drill, or if no view shows drinks, the actor recovers immediately.
    if (gameLogic_.gameType == GameType::SpecializeTraining ||
        !events.HasListeners(EventsDef::ON_DRINK_TRIGGER_SKILL))
        return OnDrinkFinish();
    events.Dispatch(EventsDef::ON_DRINK_TRIGGER_SKILL, &target, skill.skillConf->Id,
                    skill.skillConf->TriggerTime - skill.triggerNum);
}

// Settles all waiting drinks of both actors at once. Reading the flag also clears it, so a second
// event restores nothing.
void ActorSkills::OnDrinkFinish() {
    for (ActorSkillContent& content : *contents_)
        for (SkillComb& skill : content.skills)
            for (SkillEffectComb& comb : skill.effectCombs)
                for (SkillBase& effect : comb.effects)
                    if (std::exchange(effect.isWaitingRecover, false))
                        skill.actor->props.AddHp(RecoveredStamina(comb, *skill.actor));
}

// Works on a copy of the attributes, so the actor keeps its bonuses. The drink is recognized by
// its address, so the caller must pass the element itself, not a copy.
int ActorSkills::RecoveredStamina(const SkillEffectComb& drink, const Actor& drinker) {
    ActorInfoProp attribute = drinker.actorInfo.attribute;
    for (const SkillComb& skill : Of(drinker).skills)
        for (const SkillEffectComb& comb : skill.effectCombs)
            if (&comb != &drink)
                attribute.Add(Configs::Attribute::AttributeRecover, -RecoverBonusOf(comb));
    return attribute.GetFinalValue(Configs::Attribute::AttributeRecover);
}

void ActorSkills::LogAttributes() const {
    if (!RVGameLog::showGameLog) return;
    // The order must match Configs::Attribute from 1 on. The ratio of an attribute lies 20 values,
    // the length of this list, after its base: 1 goes with 21, and 20 with 40.
    constexpr std::string_view Names[] = {"Power",          "Crit",           "Edmg",
                                          "Accuracy",       "Repel",          "Stamina",
                                          "Endurance",      "StaminaRestore", "Move",
                                          "CritResist",     "EdmgResist",     "RepelResist",
                                          "AccuracyResist", "Reaction",       "HighBall",
                                          "DropBall",       "SmashBall",      "AerialSmashBall",
                                          "Recover",        "Speed"};
    std::string text;
    for (const bool isHome : {true, false}) {
        const Actor* const actor = gameLogic_.actorMgr.GetActor(isHome);
        if (!actor) continue;
        text += isHome ? "[Skill] ----玩家属性----" : "\n----对手属性----";
        const ActorInfoProp& stored = actor->actorInfo.attribute;
        for (int i = 1; i <= static_cast<int>(std::size(Names)); ++i) {
            const auto base = static_cast<Configs::Attribute>(i);
            const auto ratio = static_cast<Configs::Attribute>(i + std::ssize(Names));
            text += fmt::format("\n{}: {} val: {}, rate: {}", Names[i - 1],
                                actor->props.GetAttrValue(base), stored[base], stored[ratio]);
        }
    }
    RVGameLog::Log("{}", text);
}

}  // namespace BattleSkill

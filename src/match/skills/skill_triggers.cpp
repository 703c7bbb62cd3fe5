#include "match/skills/skill_triggers.h"

#include "match/rally/game_logic.h"

namespace BattleSkill {

bool Judging::IsHomeJudged() const {
    return owner.isHomeCourt ? judgeObject == 1 : judgeObject == 2;
}

const Actor& Judging::Judged() const {
    return *gameLogic.actorMgr.GetActor(IsHomeJudged());
}

const Actor& Judging::Other() const {
    return *gameLogic.actorMgr.GetActor(!IsHomeJudged());
}

namespace {

using J = const Judging&;

template <ShotType... Types>
bool IsHit(J j) {
    const bool isOwners = j.cache.hitInfo.hitActorID == j.owner.id;
    const bool isJudged = j.judgeObject == 0 || j.judgeObject == (isOwners ? 1 : 2);
    return isJudged && ((j.cache.hitInfo.shotType == Types) || ...);
}

// For these triggers, judgeObject 1 is the home side and 2 the away side, whoever owns the skill.
template <int SkillCache::Side::*Count>
int Hits(J j) {
    const int home = j.cache.home.*Count, away = j.cache.away.*Count;
    return j.judgeObject == 1 ? home : j.judgeObject == 2 ? away : std::max(home, away);
}

bool IsWon(J j) {
    return j.cache.isHomeFieldWin == j.IsHomeJudged();
}

int Lead(J j) {
    return j.Side().score - j.OtherSide().score;
}

// Returns the stored value of an attribute, without its ratio.
int Value(J j, const Actor& actor) {
    return actor.actorInfo.attribute[static_cast<Configs::Attribute>(j.num1)];
}

bool IsStaminaLess(J j) {
    const Fix64 share = Fix64(j.num1) / 100;
    return j.cache.singleFinish && j.Judged().GetHP() < j.Judged().GetMaxHP() * share;
}

using enum ShotType;
constexpr TriggerType Triggers[] = {
    {1, [](J j) { return j.cache.battleStart; }},
    {2, IsHit<Drop_Near, Drop_Far, Stand_Smash, Fly_Smash>},
    {3, IsHit<Stand_Smash, Fly_Smash>},
    {4, IsHit<Drop_Near>},
    {5, IsHit<Drop_Far>},
    {6, [](J j) { return Hits<&SkillCache::Side::singleHitNum>(j) < j.num1; }},
    {7, [](J j) { return Hits<&SkillCache::Side::singleHitNum>(j) > j.num1; }},
    {8, [](J j) { return Hits<&SkillCache::Side::totalHitNum>(j) < j.num1; }},
    {9, [](J j) { return Hits<&SkillCache::Side::totalHitNum>(j) > j.num1; }},
    {10, [](J j) { return j.cache.singleFinish && (j.judgeObject == 0 || IsWon(j)); }},
    {11, [](J j) { return j.cache.singleFinish && (j.judgeObject == 0 || !IsWon(j)); }},
    {12, [](J j) { return j.cache.singleFinish && Lead(j) >= j.num1; }},
    {13, [](J j) { return j.cache.singleFinish && Lead(j) == 0; }},
    {14, [](J j) { return j.cache.singleFinish && -Lead(j) >= j.num1; }},
    {15, [](J j) { return j.cache.battleStart && Value(j, j.Judged()) < Value(j, j.Other()); },
     true},
    {16, [](J j) { return j.cache.battleStart && Value(j, j.Judged()) > Value(j, j.Other()); },
     true},
    {17, [](J j) { return j.cache.battleStart && Value(j, j.Judged()) > j.num2; }, true},
    {18, [](J j) { return j.cache.battleStart && Value(j, j.Judged()) < j.num2; }, true},
    {19, [](J j) { return j.cache.battleStart && Value(j, j.Other()) > j.num2; }, true},
    {20, [](J j) { return j.cache.battleStart && Value(j, j.Other()) < j.num2; }, true},
    {21, [](J j) { return j.Side().drinkNum >= j.num1; }},
    {22, [](J j) { return j.cache.singleFinish; }},
    {23, IsStaminaLess},
};

}  // namespace

const TriggerType* FindTrigger(int type) {
    const auto found = std::ranges::find(Triggers, type, &TriggerType::type);
    return found == std::end(Triggers) ? nullptr : found;
}

}  // namespace BattleSkill

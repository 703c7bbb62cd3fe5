/*
 * Decides whether a skill's trigger is met. FindTrigger maps a trigger number to an entry of the
 * table Triggers, whose isTrue reads a TriggerContext and changes nothing. The checks combine the
 * event flags and counters of the SkillCache with scores and attributes that they fetch through
 * gameLogic. Values that belong to one event, such as isHomeFieldWin, are only read together with
 * the flag of that event.
 */
#include "match/skills/skill_triggers.h"

#include "match/rally/game_logic.h"

namespace BattleSkill {

// judgeObject is relative to the owner, but the counters and scores are stored by court side. For
// an away owner, 2 means the opponent and therefore home. 0 is not resolved to a side here, so
// triggers that allow it have to test it first, as 10 and 11 do.
bool TriggerContext::IsHomeJudged() const {
    return owner.isHomeCourt ? judgeObject == 1 : judgeObject == 2;
}

const Actor& TriggerContext::JudgedActor() const {
    return *gameLogic.actorMgr.GetActor(IsHomeJudged());
}

const Actor& TriggerContext::OtherActor() const {
    return *gameLogic.actorMgr.GetActor(!IsHomeJudged());
}

namespace {

using Context = const TriggerContext&;

template <ShotType... Types>
bool IsHit(Context c) {
    // The side is found from who made the hit: a hit by the opponent passes for judgeObject 2 or
    // 0, but not for 1.
    const bool isOwners = c.cache.hitInfo.hitActorID == c.owner.id;
    const bool isJudged = c.judgeObject == 0 || c.judgeObject == (isOwners ? 1 : 2);
    return isJudged && ((c.cache.hitInfo.shotType == Types) || ...);
}

// Returns the number of hits that the triggers 6 to 9 compare. judgeObject chooses the side: 1 is
// the home side and 2 the away side, no matter who owns the skill. 0 is the side with more hits.
template <int SkillCache::Side::*Count>
int Hits(Context c) {
    // With 0, the larger count makes "less than" a condition on both sides and "greater than" a
    // condition on at least one. With 3 and 5 hits and num1 = 4, trigger 6 is false and trigger 7
    // is true.
    const int home = c.cache.home.*Count, away = c.cache.away.*Count;
    return c.judgeObject == 1 ? home : c.judgeObject == 2 ? away : std::max(home, away);
}

// Comparing two booleans also covers the away side: if home lost and away is judged, both are
// false and the result is true.
bool IsWon(Context c) {
    return c.cache.isHomeFieldWin == c.IsHomeJudged();
}

// Negative while the judged actor is behind. At 9 to 11 the lead is -2, so trigger 14, which
// negates it, is true for num1 = 2.
int Lead(Context c) {
    const RVGameStatistics& statistics = c.gameLogic.statisticsMgr;
    return statistics.GetCurScore(c.IsHomeJudged()) - statistics.GetCurScore(!c.IsHomeJudged());
}

// Returns the attribute that the trigger compares. Its ratio is not applied.
int Attribute(Context c, const Actor& actor) {
    return actor.actorInfo.attribute[static_cast<Configs::Attribute>(c.num1)];
}

bool IsStaminaLess(Context c) {
    // Converting before dividing keeps the fraction, which an integer division would lose. For
    // num1 = 50 and a maximum of 200, stamina must be below 100; exactly 100 is not enough.
    const Fix64 share = Fix64(c.num1) / 100;
    return c.cache.singleFinish && c.JudgedActor().GetHP() < c.JudgedActor().GetMaxHP() * share;
}

using enum ShotType;
// The table is searched by number, so the order of its entries is free, but a repeated number
// would hide the later entry. Triggers 17 to 20 take their limit from num2, because num1 already
// names the attribute.
constexpr TriggerType Triggers[] = {
    {1, [](Context c) { return c.cache.battleStart; }},
    {2, IsHit<Drop_Near, Drop_Far, Stand_Smash, Fly_Smash>},
    {3, IsHit<Stand_Smash, Fly_Smash>},
    {4, IsHit<Drop_Near>},
    {5, IsHit<Drop_Far>},
    {6, [](Context c) { return Hits<&SkillCache::Side::singleHitNum>(c) < c.num1; }},
    {7, [](Context c) { return Hits<&SkillCache::Side::singleHitNum>(c) > c.num1; }},
    {8, [](Context c) { return Hits<&SkillCache::Side::totalHitNum>(c) < c.num1; }},
    {9, [](Context c) { return Hits<&SkillCache::Side::totalHitNum>(c) > c.num1; }},
    {10, [](Context c) { return c.cache.singleFinish && (c.judgeObject == 0 || IsWon(c)); }},
    {11, [](Context c) { return c.cache.singleFinish && (c.judgeObject == 0 || !IsWon(c)); }},
    {12, [](Context c) { return c.cache.singleFinish && Lead(c) >= c.num1; }},
    {13, [](Context c) { return c.cache.singleFinish && Lead(c) == 0; }},
    {14, [](Context c) { return c.cache.singleFinish && -Lead(c) >= c.num1; }},
    {15,
     [](Context c) {
         // Strict here and in trigger 16, so equal attributes activate neither.
         return c.cache.battleStart && Attribute(c, c.JudgedActor()) < Attribute(c, c.OtherActor());
     },
     true},
    {16,
     [](Context c) {
         return c.cache.battleStart && Attribute(c, c.JudgedActor()) > Attribute(c, c.OtherActor());
     },
     true},
    {17, [](Context c) { return c.cache.battleStart && Attribute(c, c.JudgedActor()) > c.num2; },
     true},
    {18, [](Context c) { return c.cache.battleStart && Attribute(c, c.JudgedActor()) < c.num2; },
     true},
    {19, [](Context c) { return c.cache.battleStart && Attribute(c, c.OtherActor()) > c.num2; },
     true},
    {20, [](Context c) { return c.cache.battleStart && Attribute(c, c.OtherActor()) < c.num2; },
     true},
    {21, [](Context c) { return c.Side().drinkNum >= c.num1; }},
    {22, [](Context c) { return c.cache.singleFinish; }},
    {23, IsStaminaLess},
};

}  // namespace

const TriggerType* FindTrigger(int type) {
    // Searching an array yields a plain pointer into it, which can be returned as it is and stays
    // valid for the whole program.
    const auto found = std::ranges::find(Triggers, type, &TriggerType::type);
    return found == std::end(Triggers) ? nullptr : found;
}

}  // namespace BattleSkill

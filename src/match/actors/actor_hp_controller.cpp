/*
 * Charges an actor for its own hit and reports the result. A serve has a fixed cost, while the
 * cost of a return depends on the shot that it answers: the attacker's attributes are compared
 * with those of the actor, and a critical hit can multiply the damage. The incoming shot is read
 * from badmintonLogic.lastHitInfo, so OnHit must run before the new hit is stored there.
 */
#include "match/actors/actor_hp_controller.h"

#include "core/analytics_reports.h"
#include "match/actors/actor.h"
#include "match/rally/game_logic.h"

void ActorHPController::OnHit(const HitInfo& info) {
    Fix64 cost;
    if (info.shotType == ShotType::Serve) {
        cost = gameLogic_.gameData.baseConfig.GetShotConsumptionHP(info.shotType);
    } else {
        const HitInfo& incoming = gameLogic_.badmintonLogic.lastHitInfo;
        const Actor* attacker = gameLogic_.actorMgr.GetActor(incoming.hitActorID);
        // If the last hitter is no longer found, the return is neither charged nor reported.
        if (!attacker) return;
        cost = ReturnCost(info, incoming, *attacker);
    }
    // The stamina is reduced first, because ReportHit reads what is left. If it is locked, the
    // event still contains the full cost.
    actor_.ReduceHP(cost);
    ReportHit(gameLogic_, actor_, info, cost);
}

Fix64 ActorHPController::ReturnCost(const HitInfo& info, const HitInfo& incoming,
                                    const Actor& attacker) {
    using enum Configs::Attribute;
    const ActorAttrAboutConfig& config = gameLogic_.gameData.baseConfig.actorAttrAboutConfig;
    const auto difference = [&](Configs::Attribute attack, Configs::Attribute defence) {
        return attacker.props.GetAttrValue(attack) - actor_.props.GetAttrValue(defence);
    };

    // A tenth of the attacker's power, rounded up, is the least that a return costs before the
    // reduction for a jump smash: power 95 gives 10, and 101 gives 11.
    const int floor = (attacker.props.GetAttrValue(AttributePower) + 9) / 10;
    const int force = difference(AttributePower, AttributeEndurance);
    Fix64 cost(floor);
    bool critical = false;
    // With power 100 and endurance 95, the force of 5 doesn't exceed 10, so the cost is 10. With
    // endurance 60, it is 40 plus the base cost of the shot.
    if (force > floor) {
        Fix64 damage = Fix64::Max(Fix64(force), Fix64::Zero);
        const Fix64 crit(difference(AttributeCrit, AttributeCritResist));
        const Fix64_3& rateParam = config.criticalHitRateByCrit;
        const Fix64 rate = Fix64::Min(rateParam.z, crit * rateParam.x + rateParam.y);
        critical = gameLogic_.RollPercent(rate, cumulativeCount);
        if (critical) {
            Fix64 multiplier = config.baseCritDamageRate;
            // The shot that is being returned counts here, not the actor's own. The extra part
            // adds at most 2 to the multiplier.
            if (ShotTypeHelper::IsSmash(incoming.shotType)) {
                const Fix64 extra(difference(AttributeEdmg, AttributeEdmgResist));
                multiplier = multiplier + Fix64::Clamp(extra * config.extraCritRateParam,
                                                       Fix64::Zero, Fix64::Two);
            }
            damage = damage * multiplier;
        }
        // A critical hit multiplies only the damage. The base cost is added afterwards.
        cost = gameLogic_.gameData.baseConfig.GetShotConsumptionHP(info.shotType) + damage;
    }
    // Returns that were too weak for a roll count as well, and so raise the chance of the next
    // one.
    cumulativeCount = critical ? 0 : cumulativeCount + 1;
    // This halves the whole cost if the actor itself answers with a jump smash.
    return info.shotType == ShotType::Fly_Smash ? cost * Fix64::Half : cost;
}

void ReportHit(RVGameLogic& gameLogic, const Actor& actor, const HitInfo& info, Fix64 cost) {
    const auto whole = [](auto value) { return ReportValue(static_cast<std::int64_t>(value)); };
    const auto number = [](Fix64 value) { return static_cast<float>(value); };
    const auto text = [](Fix64 value) { return fmt::format("{:.2f}", static_cast<float>(value)); };
    // A miss has no speed and no angles. The event then contains 0 for them.
    const auto ofHit = [&](Fix64 value) {
        return info.shotType == ShotType::Miss ? whole(0) : ReportValue(text(value));
    };
    const bool served = info.shotType == ShotType::Serve;
    // The height is that of the shuttle at the time of the call, and the quality of a serve is
    // reported as 0.
    AnalyticsReports::Current().ReportTovikEvent(
        "hit_ball", {{"hit_player", info.hitActorID},
                     {"player_hp_cost_new", number(cost)},
                     {"hit_position", info.hitPoint.ToString()},
                     {"hit_type_new", whole(info.shotType)},
                     {"hit_height", text(gameLogic.badmintonLogic.curPosition.y)},
                     {"hit_strength", ofHit(info.speed)},
                     {"hit_angle", ofHit(info.heightAngle)},
                     {"hit_direction", ofHit(info.launchDirection)},
                     {"hit_correction", ofHit(info.deflectionAngle)},
                     {"player_hp_max_new", number(actor.GetMaxHP())},
                     {"player_hp_current_new", number(actor.GetHP())},
                     {"player_hit_quality_new", whole(served ? 0 : info.shotQualityLevel)}});
}

#include "match/actors/actor_hp_controller.h"

#include "match/actors/actor.h"
#include "match/match_listener.h"
#include "match/rally/game_logic.h"

namespace {

bool IsSmash(ShotType type) {
    return type == ShotType::Stand_Smash || type == ShotType::Fly_Smash;
}

}  // namespace

void ActorHPController::OnHit(const HitInfo& info) {
    Fix64 cost;
    if (info.shotType == ShotType::Serve) {
        cost = gameLogic_.gameData.baseConfig.GetShotConsumptionHP(info.shotType);
    } else {
        const HitInfo& incoming = gameLogic_.badmintonLogic.lastHitInfo;
        const Actor* attacker = gameLogic_.actorMgr.GetActor(incoming.hitActorID);
        if (!attacker) return;
        cost = ReturnCost(info, incoming, *attacker);
    }
    actor_.ReduceHP(cost);
    ReportHit(gameLogic_, actor_, info, cost);
}

Fix64 ActorHPController::ReturnCost(const HitInfo& info, const HitInfo& incoming,
                                    const Actor& attacker) {
    const ActorAttrAboutConfig& config = gameLogic_.gameData.baseConfig.actorAttrAboutConfig;
    const auto difference = [&](Configs::Attribute attack, Configs::Attribute defence) {
        return attacker.props.GetAttrValue(attack) - actor_.props.GetAttrValue(defence);
    };

    const int floor = (attacker.props.GetAttrValue(Configs::Attribute::AttributePower) + 9) / 10;
    const int force =
        difference(Configs::Attribute::AttributePower, Configs::Attribute::AttributeEndurance);
    Fix64 cost(floor);
    bool critical = false;
    if (force > floor) {
        Fix64 damage = Fix64::Max(Fix64(force), Fix64::Zero);
        const Fix64 crit(
            difference(Configs::Attribute::AttributeCrit, Configs::Attribute::AttributeCritResist));
        const Fix64_3& rateParam = config.criticalHitRateByCrit;
        const Fix64 rate = Fix64::Min(rateParam.z, crit * rateParam.x + rateParam.y);
        critical = gameLogic_.RollPercent(rate, cumulativeCount);
        if (critical) {
            Fix64 multiplier = config.baseCritDamageRate;
            if (IsSmash(incoming.shotType)) {
                const Fix64 extra(difference(Configs::Attribute::AttributeEdmg,
                                             Configs::Attribute::AttributeEdmgResist));
                multiplier = multiplier + Fix64::Clamp(extra * config.extraCritRateParam,
                                                       Fix64::Zero, Fix64::Two);
            }
            damage = damage * multiplier;
        }
        cost = gameLogic_.gameData.baseConfig.GetShotConsumptionHP(info.shotType) + damage;
    }
    cumulativeCount = critical ? 0 : cumulativeCount + 1;
    return info.shotType == ShotType::Fly_Smash ? cost * Fix64::Half : cost;
}

void ReportHit(RVGameLogic& gameLogic, const Actor& actor, const HitInfo& info, Fix64 cost) {
    const auto number = [](Fix64 value) { return static_cast<float>(value); };
    const auto text = [](Fix64 value) { return fmt::format("{:.2f}", static_cast<float>(value)); };
    const bool served = info.shotType == ShotType::Serve;
    const Fix64 height = gameLogic.badmintonLogic.curPosition.y;
    gameLogic.listener.ReportTovikEvent(
        "hit_ball", {{"hit_player", info.hitActorID},
                     {"player_hp_cost_new", number(cost)},
                     {"hit_position", info.hitPoint.ToString()},
                     {"hit_type_new", std::int64_t{static_cast<int>(info.shotType)}},
                     {"hit_height", text(height)},
                     {"hit_strength", text(info.speed)},
                     {"hit_angle", text(info.heightAngle)},
                     {"hit_direction", text(info.launchDirection)},
                     {"hit_correction", text(info.deflectionAngle)},
                     {"player_hp_max_new", number(actor.GetMaxHP())},
                     {"player_hp_current_new", number(actor.GetHP())},
                     {"player_hit_quality_new", std::int64_t{served ? 0 : info.shotQualityLevel}}});
}

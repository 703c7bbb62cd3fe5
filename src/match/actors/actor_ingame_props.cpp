/*
 * Holds an actor's stamina and position and derives from its attributes how fast it runs, how long
 * a hit stuns it and how its technique affects a shot. The stamina falls into four levels, which
 * index the rates for speed and stun, so a tired actor is slower in both ways. Attributes are read
 * with their ratios applied at each call, except for the maximum stamina, which is set once in the
 * constructor and later only by ForceSyncActorInfo.
 */
#include "match/actors/actor_ingame_props.h"

#include "match/rally/game_logic.h"

using enum Configs::Attribute;

namespace {

// The lower an actor's stamina, the slower it runs and the longer a hit stuns it. Both lists are
// indexed by HPTagType.
constexpr Fix64 SpeedRates[] = {Fix64::One, Fix64(0.9f), Fix64(0.7f), Fix64(0.5f)};
constexpr Fix64 StunRates[] = {Fix64::One, Fix64(1.15f), Fix64(1.25f), Fix64(1.5f)};

}  // namespace

ActorIngameProps::ActorIngameProps(const RVGameLogic& gameLogic, ActorInfoProp& attribute)
    : attribute(attribute), gameLogic_(gameLogic) {
    hp = maxHp = Fix64(GetAttrValue(AttributeStamina));
}

void ActorIngameProps::AddHp(Fix64 delta) {
    // Healing stops at maxHp and losses stop at minHp, so callers can pass a delta of any size.
    hp = Fix64::Max(Fix64::Min(hp + delta, maxHp), minHp);
}

HPTagType ActorIngameProps::GetHPTagType() const {
    // With a maximum of 200, a stamina of 150 is High, 100 is Mid and 30 is Low. Exactly 0 is
    // still Low, and only negative values are lowest.
    if (hp >= maxHp * Fix64(0.7f)) return HPTagType::High;
    if (hp >= maxHp * Fix64(0.3f)) return HPTagType::Mid;
    return hp >= Fix64::Zero ? HPTagType::Low : HPTagType::lowest;
}

bool ActorIngameProps::IsTired() const {
    return hp <= maxHp * Fix64(0.2f);
}

bool ActorIngameProps::IsExhausted() const {
    return hp <= maxHp * Fix64(0.08f);
}

Fix64 ActorIngameProps::GetSpeedRate() const {
    return SpeedRates[static_cast<int>(GetHPTagType())];
}

Fix64 ActorIngameProps::GetSpeed() const {
    const ActorAttrAboutConfig& config = gameLogic_.gameData.baseConfig.actorAttrAboutConfig;
    const Fix64 move(GetAttrValue(AttributeMove));
    const Fix64 speed = config.actorBaseSpeed * (Fix64::One + move / 100);
    // The limit applies before the stamina rate, so even an actor at top speed slows down when it
    // tires: a limit of 6 becomes 4.2 at Low.
    return Fix64::Min(speed, config.actorMaxSpeed) * GetSpeedRate();
}

Fix64 ActorIngameProps::GetAcceleration() const {
    // At this acceleration, an actor reaches full speed from rest in 0.02 seconds.
    return GetSpeed() / Fix64(0.02f);
}

Fix64 ActorIngameProps::GetMinDecelerateDistance() const {
    return GetSpeed() * Fix64(0.1f);
}

Fix64 ActorIngameProps::GetReactionResult() const {
    const ActorBaseConfig& config = gameLogic_.gameData.baseConfig.actorBaseConfig;
    const Fix64 reaction(GetAttrValue(AttributeReaction));
    // With a base time of 0.8 and reaction 100, each hit of the rally adds 0.8 / 2 / 4 = 0.1
    // seconds. From a fastest time of 0.2, three hits give 0.5, and the limit of 0.8 is reached
    // after six.
    const Fix64 step = config.baseStunTime / (Fix64::One + reaction / 100) / 4;
    const Fix64 hits(gameLogic_.statisticsMgr.playerCurHitCount);
    const Fix64 time = Fix64::Min(config.baseStunTime, config.fastestStunTime + step * hits);
    // The rate comes after the limit, so low stamina can make the stun longer than baseStunTime.
    return time * StunRates[static_cast<int>(GetHPTagType())];
}

Fix64 ActorIngameProps::GetTeachniqueRate(ShotType shotType) const {
    const ActorAttrAboutConfig& config = gameLogic_.gameData.baseConfig.actorAttrAboutConfig;
    const auto rate = [this](Configs::Attribute attribute, const Fix64_3& param) {
        const Fix64 value(GetAttrValue(attribute));
        // This falls from 1 towards 0 as the attribute grows: with z = 100, a value of 0 gives 1,
        // and 100 gives 0.5.
        return Fix64::One - value / (value + param.z);
    };
    switch (shotType) {
        case ShotType::Drop_Far:
            return rate(AttributeHighBall, config.dropFarTechniqueParam);
        case ShotType::Drop_Near:
            return rate(AttributeDropBall, config.dropNearTechniqueParam);
        case ShotType::Stand_Smash:
            return rate(AttributeSmashBall, config.smashTechniqueParam);
        case ShotType::Fly_Smash:
            return rate(AttributeAerialSmashBall, config.flySmashTechniqueParam);
        default:
            return Fix64::One;
    }
}

int ActorIngameProps::GetAttrValue(Configs::Attribute attr) const {
    return attribute.GetFinalValue(attr);
}

ActorFrameInfo ActorIngameProps::ConvertActorInfo() const {
    ActorFrameInfo info;
    info.position = position;
    info.hp = hp;
    info.maxHp = maxHp;
    return info;
}

// The values are taken as they are, without the limits that AddHp applies.
void ActorIngameProps::ForceSyncActorInfo(const ActorFrameInfo& info) {
    hp = info.hp;
    maxHp = info.maxHp;
    position = info.position;
}

/*
 * Answers questions about shots from the loaded settings: height limits, flight factors, HP cost,
 * hit offsets, quality levels and aiming angles. Nothing is cached or changed, so each answer
 * reflects the settings at the time of the call. The lookups in shotType2HitConfig and in the
 * weights do not fail for a type without an entry but return a neutral result, such as a factor of
 * 1, an empty span or a null pointer.
 */
#include "match/tuning/badminton_base_config.h"

namespace {

// Holds pointers to members instead of values, so one choice by shot type serves all three
// getters. HeightsOf() fills the fields by position: the order max, perfect, min must stay the
// same in both places.
struct Heights {
    Fix64 HitBaseParamConfig::*max;
    Fix64 HitBaseParamConfig::*perfect;
    Fix64 HitBaseParamConfig::*min;
};

Heights HeightsOf(ShotType type) {
    using Config = HitBaseParamConfig;
    switch (type) {
        case ShotType::Drop_Far:
            return {&Config::maxDropFarHeight, &Config::perfectDropFarHeight,
                    &Config::minDropFarHeight};
        case ShotType::Stand_Smash:
            return {&Config::maxSmashHeight, &Config::perfectSmashHeight, &Config::minSmashHeight};
        case ShotType::Fly_Smash:
            return {&Config::maxFlySmashHeight, &Config::perfectFlySmashHeight,
                    &Config::minFlySmashHeight};
        // A miss shares the upper and the perfect height with Drop_Near and differs only in its
        // lower limit.
        case ShotType::Miss:
            return {&Config::maxDropNearHeight, &Config::perfectDropNearHeight,
                    &Config::minMissHeight};
        // Covers Drop_Near and also the types without heights of their own, such as Serve and Bad.
        default:
            return {&Config::maxDropNearHeight, &Config::perfectDropNearHeight,
                    &Config::minDropNearHeight};
    }
}

}  // namespace

Fix64 BadmintonBaseConfig::GetMaxHeight(ShotType shotType) const {
    return hitBaseParamConfig.*HeightsOf(shotType).max;
}

Fix64 BadmintonBaseConfig::GetPerfectHeight(ShotType shotType) const {
    return hitBaseParamConfig.*HeightsOf(shotType).perfect;
}

Fix64 BadmintonBaseConfig::GetMinHeight(ShotType shotType) const {
    return hitBaseParamConfig.*HeightsOf(shotType).min;
}

// Both limits belong to the range.
bool BadmintonBaseConfig::IsInSmashHeight(Fix64 height) const {
    return GetMinHeight(ShotType::Stand_Smash) <= height &&
           height <= GetMaxHeight(ShotType::Stand_Smash);
}

bool BadmintonBaseConfig::IsInFlySmashHeight(Fix64 height) const {
    return GetMinHeight(ShotType::Fly_Smash) <= height &&
           height <= GetMaxHeight(ShotType::Fly_Smash);
}

Fix64 BadmintonBaseConfig::GetResistenceDecresasingRate(ShotType shotType, Fix64 flyingTime) const {
    const auto found = shotType2HitConfig.find(shotType);
    if (found == shotType2HitConfig.end()) return 1;
    const Fix64_3& param = found->second.resistanceDecreasingParam;
    // This return also keeps a duration z of 0 from reaching the division below. Example with x =
    // 1, y = 0.5, z = 2: after 0.5 seconds a quarter of the change is done and the factor is
    // 0.875; from 2 seconds on it stays 0.5.
    if (flyingTime >= param.z) return param.y;
    return Fix64::Lerp(param.x, param.y, flyingTime / param.z);
}

Fix64_3 BadmintonBaseConfig::GetHitCorrectionParam(ShotType shotType) const {
    const auto found = shotType2HitConfig.find(shotType);
    return found != shotType2HitConfig.end() ? found->second.hitCorrectionParam : Fix64_3();
}

Fix64 BadmintonBaseConfig::GetShotConsumptionHP(ShotType shotType) const {
    const auto found = shotType2HitConfig.find(shotType);
    return found != shotType2HitConfig.end() ? found->second.shotConsumptionHP : Fix64();
}

std::span<const ShotWeight> BadmintonBaseConfig::GetShotWeights(ShotType comingShot) const {
    const auto found = aiHitConfig.shotType2Weights.find(comingShot);
    if (found == aiHitConfig.shotType2Weights.end()) return {};
    // The span points into aiHitConfig, so it must not be kept after the settings are loaded
    // again.
    return found->second.weights;
}

const HitConfig* BadmintonBaseConfig::TryGetHitConfig(ShotType shotType) const {
    // The type is reduced to its base type first, so a backhand shot finds the entry of its base
    // shot. The returned pointer refers to the map's own entry and is valid only as long as that
    // entry exists.
    const auto found = shotType2HitConfig.find(ShotTypeHelper::GetBaseShotType(shotType));
    return found != shotType2HitConfig.end() ? &found->second : nullptr;
}

Fix64_3 BadmintonBaseConfig::GetHitOffset(ShotType type, bool isHomeCourt) const {
    const HitBaseParamConfig& config = hitBaseParamConfig;
    const bool isBackHand = ShotTypeHelper::IsBackHand(type);
    Fix64_3 offset;
    switch (ShotTypeHelper::GetBaseShotType(type)) {
        case ShotType::Drop_Far:
            offset = isBackHand ? config.dropFarPointOffsetBackHand : config.dropFarPointOffset;
            break;
        case ShotType::Drop_Near:
            offset = isBackHand ? config.dropNearPointOffsetBackHand : config.dropNearPointOffset;
            break;
        case ShotType::Stand_Smash:
            offset =
                isBackHand ? config.standSmashPointOffsetBackHand : config.standSmashPointOffset;
            break;
        case ShotType::Fly_Smash:
            offset = isBackHand ? config.flySmashPointOffsetBackHand : config.flySmashPointOffset;
            break;
        // A miss has one offset for both forehand and backhand.
        case ShotType::Miss:
            offset = config.missPointOffset;
            break;
        default:
            break;
    }
    return isHomeCourt ? offset : -offset;
}

int BadmintonBaseConfig::GetShotQualityLevel(const Fix64_3& badmintionPos,
                                             const Fix64_3& actorPos) const {
    // Height is ignored. The result is a squared distance, which is why each limit is squared
    // below.
    const Fix64 distance = (badmintionPos - actorPos).ProjectXZ().SqrtMagnitude();
    int level = 0;
    // The limits must be in ascending order, because the loop stops at the first one that is
    // larger. With limits 0.5, 1 and 1.5, a distance of 1.2 gives level 2, a distance of exactly 1
    // also gives 2, and anything from 1.5 on gives 3.
    for (const Fix64 limit : hitBaseParamConfig.shotQualityLevelInterval) {
        if (distance < limit * limit) break;
        ++level;
    }
    return level;
}

BadmintonBaseConfig::AngleRange BadmintonBaseConfig::CalculateShotAngleByHalfCourt(
    const HitShotParam& param, int xIndex, int yIndex, int qualityLevel) const {
    // The grid covers both halves of the court: with a segmentationCount of 3, the indices run
    // from 0 to 5.
    const int last = 2 * hitAreaParamConfig.segmentationCount - 1;
    const GridSize cell = GetGridSize();
    // Positions are the centres of cells: index 2 with a cell size of 1 gives 2.5.
    const auto middle = [&](Fix64 index, Fix64 size) { return (index + Fix64::Half) * size; };
    const auto& range =
        qualityLevel == 2 ? param.badDirectionAngleRange : param.normalDirectionAngleRange;
    // The settings are fractional numbers, so they are rounded down to an index and then clamped,
    // which keeps the target within the court.
    const auto target = [&](int i, Fix64 size) {
        return middle(Fix64::Clamp(Fix64::Floor(range[i]), 0, last), size);
    };
    const Fix64 x = middle(xIndex, cell.width);
    const Fix64 away = middle(yIndex, cell.depth) - target(0, cell.depth);
    // The angle is measured from +x and negated. With a target row 4 metres away, a column
    // straight ahead gives -90, one 4 metres towards +x gives -45 and one 4 metres towards -x
    // gives -135.
    const auto angle = [&](int column) {
        return -Fix64::Atan2(away, target(column, cell.width) - x) * 180 / Fix64::Pi;
    };
    // Index 2 is the right column and index 1 the left one, so in the example above the pair is
    // -45, -135.
    return {angle(2), angle(1)};
}

// Settings for the shots: at which heights and distances they can be hit, and how they fly.
#pragma once

#include <array>
#include <boost/describe/class.hpp>
#include <vector>

#include "match/fix/fix64_3.h"
#include "match/records/shot_type.h"

// Tolerances for smashes: how many seconds before or after the predicted frames a smash is still
// possible.
struct BattleSettingData {
    Fix64 shortRunThreshold;  // metres
    Fix64 overSmashTimeFaultTolerance, enterSmashTimeFaultTolerance;
    Fix64 overFlySmashTimeFaultTolerance, enterFlySmashTimeFaultTolerance;
};
BOOST_DESCRIBE_STRUCT(BattleSettingData, (),
                      (shortRunThreshold, overSmashTimeFaultTolerance, enterSmashTimeFaultTolerance,
                       overFlySmashTimeFaultTolerance, enterFlySmashTimeFaultTolerance))

struct HitBaseParamConfig {
    Fix64 minDropFarHeight, perfectDropFarHeight, maxDropFarHeight;
    Fix64 minDropNearHeight, perfectDropNearHeight, maxDropNearHeight;
    Fix64 minSmashHeight, perfectSmashHeight, maxSmashHeight;
    Fix64 minFlySmashHeight, perfectFlySmashHeight, maxFlySmashHeight;
    Fix64 minMissHeight;
    Fix64 badmintonHitableDistance, backhandHitableDistance;
    Fix64 smashTipsDisplayDistance;
    Fix64 ballFallVelocityRate;  // a factor for the velocity after touching the net
    // The quality of a hit depends on the distance between the actor and the shuttle. At each of
    // these distances, the next worse quality level begins.
    std::vector<Fix64> shotQualityLevelInterval;
    // One factor for each quality level of a hit.
    std::vector<Fix64> shotLevel2OffsetAngleRate, shotLevel2VelocityRate;
    Fix64_3 homeServeLeftLimit, homeServeRightLimit;
    Fix64 racketLength;
    // The offsets from the shuttle to the home actor who hits it, for each type of shot. They are
    // negated for the away actor.
    Fix64_3 standSmashPointOffset, dropFarPointOffset, dropNearPointOffset, flySmashPointOffset;
    Fix64_3 missPointOffset, badPointOffset;
    Fix64_3 standSmashPointOffsetBackHand, dropFarPointOffsetBackHand;
    Fix64_3 dropNearPointOffsetBackHand, flySmashPointOffsetBackHand;
};
BOOST_DESCRIBE_STRUCT(HitBaseParamConfig, (),
                      (minDropFarHeight, perfectDropFarHeight, maxDropFarHeight, minDropNearHeight,
                       perfectDropNearHeight, maxDropNearHeight, minSmashHeight, perfectSmashHeight,
                       maxSmashHeight, minFlySmashHeight, perfectFlySmashHeight, maxFlySmashHeight,
                       minMissHeight, badmintonHitableDistance, backhandHitableDistance,
                       smashTipsDisplayDistance, ballFallVelocityRate, shotQualityLevelInterval,
                       shotLevel2OffsetAngleRate, shotLevel2VelocityRate, homeServeLeftLimit,
                       homeServeRightLimit, racketLength, standSmashPointOffset, dropFarPointOffset,
                       dropNearPointOffset, flySmashPointOffset, missPointOffset, badPointOffset,
                       standSmashPointOffsetBackHand, dropFarPointOffsetBackHand,
                       dropNearPointOffsetBackHand, flySmashPointOffsetBackHand))

// The settings for one type of shot, wherever it is hit.
struct HitConfig {
    // The factor for gravity and drag. It changes from x to y within the first z seconds of the
    // flight.
    Fix64_3 resistanceDecreasingParam;
    Fix64 shotConsumptionHP, shotBackReduceHP;
    Fix64_3 shot2LHitPosition, shot2RHitPosition;
    Fix64_3 hitCorrectionParam;  // x: the maximum random deviation in degrees; y, z: not used
    Fix64 causeBulletTimeRate, causeBulletTimeFrame;
    Fix64 maxBulletHeight, minBulletHeight;
};
BOOST_DESCRIBE_STRUCT(HitConfig, (),
                      (resistanceDecreasingParam, shotConsumptionHP, shotBackReduceHP,
                       shot2LHitPosition, shot2RHitPosition, hitCorrectionParam,
                       causeBulletTimeRate, causeBulletTimeFrame, maxBulletHeight, minBulletHeight))

struct HitShotParam {
    // The launch angles for the weakest and the strongest swipe, the speeds for both, and the
    // height at which the shuttle is hit.
    using Row = std::array<Fix64, 5>;

    int hitType = 0;  // an index from ShotTypeHelper::GetShotTypeIndex()
    // One row for each duration of a swipe: short, middle, long.
    std::array<Row, 3> normalHitParamBySwipTime, badQualityHitParamBySwipTime;
    // The area at which the shot can be aimed, in the grid of the whole court: row, left column,
    // right column.
    std::array<Fix64, 3> normalDirectionAngleRange, badDirectionAngleRange;

    const Row& GetNormalParamsBySwipeTime(SwipeTimeType time) const {
        return normalHitParamBySwipTime.at(static_cast<int>(time) - 1);
    }
    const Row& GetBadParamsBySwipeTime(SwipeTimeType time) const {
        return badQualityHitParamBySwipTime.at(static_cast<int>(time) - 1);
    }
    Fix64 GetHitHeight(SwipeTimeType time) const { return GetNormalParamsBySwipeTime(time)[4]; }
};
BOOST_DESCRIBE_STRUCT(HitShotParam, (),
                      (hitType, normalHitParamBySwipTime, badQualityHitParamBySwipTime,
                       normalDirectionAngleRange, badDirectionAngleRange))

struct HitParam {
    int rowID = 0;
    std::vector<HitShotParam> hitShotParams;
};
BOOST_DESCRIBE_STRUCT(HitParam, (), (rowID, hitShotParams))

// The settings of shots that depend on where they are hit. Each half of the court is divided into
// rows with separate settings. Row 0 is at the back line.
struct HitAreaParam {
    std::vector<HitParam> hitParams;
    int segmentationCount = 0;  // the number of rows, and of columns, on a half court

    // Returns the settings for a shot that is hit in this row, or empty settings if there are none.
    // ShotType::Bad has no settings of its own: it uses those of the first shot in hitParams[0].
    const HitShotParam& GetHitParam(ShotType type, int row) const;
    Fix64 GetHitHeight(ShotType type, int row, SwipeTimeType time) const {
        return GetHitParam(type, row).GetHitHeight(time);
    }
};
BOOST_DESCRIBE_STRUCT(HitAreaParam, (), (hitParams, segmentationCount))

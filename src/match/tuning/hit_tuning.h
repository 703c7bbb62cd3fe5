// At which height and reach shots are hit, and how they fly.
#pragma once

#include <array>
#include <boost/describe/class.hpp>
#include <vector>

#include "match/fix/fix64_3.h"
#include "match/records/shot_type.h"

// How far from the predicted frames a smash still counts, in seconds.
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
    Fix64 ballFallVelocityRate;  // what the net leaves of a shuttle's velocity
    // Distances that part the quality levels, and factors for each level.
    std::vector<Fix64> shotQualityLevelInterval;
    std::vector<Fix64> shotLevel2OffsetAngleRate, shotLevel2VelocityRate;
    Fix64_3 homeServeLeftLimit, homeServeRightLimit;
    Fix64 racketLength;
    // From the shuttle to the actor who hits it, on the home side.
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

// One for each kind of shot.
struct HitConfig {
    Fix64_3 resistanceDecreasingParam;  // drag factor: from x to y during z seconds
    Fix64 shotConsumptionHP, shotBackReduceHP;
    Fix64_3 shot2LHitPosition, shot2RHitPosition;
    Fix64_3 hitCorrectionParam;  // x: largest scatter in degrees
    Fix64 causeBulletTimeRate, causeBulletTimeFrame;
    Fix64 maxBulletHeight, minBulletHeight;
};
BOOST_DESCRIBE_STRUCT(HitConfig, (),
                      (resistanceDecreasingParam, shotConsumptionHP, shotBackReduceHP,
                       shot2LHitPosition, shot2RHitPosition, hitCorrectionParam,
                       causeBulletTimeRate, causeBulletTimeFrame, maxBulletHeight, minBulletHeight))

struct HitShotParam {
    // Launch angle of the weakest and of the strongest swipe, speed of both, hit height.
    using Row = std::array<Fix64, 5>;

    int hitType = 0;  // the index of the shot type
    // By swipe time: short, middle, long.
    std::array<Row, 3> normalHitParamBySwipTime, badQualityHitParamBySwipTime;
    // Where to aim on the grid of the whole court: row, left column, right column.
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

// What a shot does depends on how far from the net it is hit. Row 0 is the back line.
struct HitAreaParam {
    std::vector<HitParam> hitParams;
    int segmentationCount = 0;  // rows of a half court, and columns too

    // An empty one where the table has none. Bad shots always take the very first.
    const HitShotParam& GetHitParam(ShotType type, int row) const;
    Fix64 GetHitHeight(ShotType type, int row, SwipeTimeType time) const {
        return GetHitParam(type, row).GetHitHeight(time);
    }
};
BOOST_DESCRIBE_STRUCT(HitAreaParam, (), (hitParams, segmentationCount))

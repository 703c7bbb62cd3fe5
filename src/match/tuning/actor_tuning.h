// How actors run, tire and are thrown back, and how robots play. The repel parameters and
// criticalHitRateByCrit describe lines: x is the slope, y the offset and z the maximum.
#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <vector>

#include "match/fix/fix64_3.h"
#include "match/records/shot_type.h"

struct ActorAttrAboutConfig {
    Fix64_3 actorSpeedByVelocity;
    Fix64 actorBaseSpeed, actorMaxSpeed, actorMinSpeed, actorStartSpeed;
    Fix64_3 criticalHitRateByCrit;
    Fix64_3 accuracyAboutParam;
    Fix64_3 repelTimeParam, repelDisParam, repelRateParam;  // how a shot throws the hitter back
    Fix64 baseCritDamageRate, extraCritRateParam;
    Fix64 smashExtraSpeedRateAboutPower;  // only shown
    Fix64_3 dropFarTechniqueParam, dropNearTechniqueParam;
    Fix64_3 smashTechniqueParam, flySmashTechniqueParam;
};
BOOST_DESCRIBE_STRUCT(ActorAttrAboutConfig, (),
                      (actorSpeedByVelocity, actorBaseSpeed, actorMaxSpeed, actorMinSpeed,
                       actorStartSpeed, criticalHitRateByCrit, accuracyAboutParam, repelTimeParam,
                       repelDisParam, repelRateParam, baseCritDamageRate, extraCritRateParam,
                       smashExtraSpeedRateAboutPower, dropFarTechniqueParam, dropNearTechniqueParam,
                       smashTechniqueParam, flySmashTechniqueParam))

struct ActorBaseConfig {
    Fix64 toCenterSpeedRate;
    Fix64 baseStunTime, fastestStunTime;  // seconds that a hit stuns an actor
    Fix64 runWaitTime;                    // seconds from a robot's hit to its run back
    Fix64_3 tiredParam;                   // z: factor for the deviation of a tired actor's shots
    Fix64 exhaustedSpeed;
};
BOOST_DESCRIBE_STRUCT(ActorBaseConfig, (),
                      (toCenterSpeedRate, baseStunTime, fastestStunTime, runWaitTime, tiredParam,
                       exhaustedSpeed))

struct ShotWeight {
    ShotType shotType = ShotType::None;
    Fix64 weight;
};
BOOST_DESCRIBE_STRUCT(ShotWeight, (), (shotType, weight))

struct ShotWeights {
    std::vector<ShotWeight> weights;
};
BOOST_DESCRIBE_STRUCT(ShotWeights, (), (weights))

// Ranges are from x to z.
struct AIHitConfig {
    Fix64_3 normalAIVelocityRateRange;  // of clears
    Fix64_3 otherAIVelocityRateRange;   // of all other shots
    Fix64_3 velocityAIValueRange;
    Fix64_3 AIServeTypeWeight;                         // x: short serves, z: long ones
    std::map<ShotType, ShotWeights> shotType2Weights;  // returns, by received shot
    std::map<ShotType, Fix64> attackAddWeight;
    std::map<ShotType, Fix64> defAddWeight;  // while the robot is behind
};
BOOST_DESCRIBE_STRUCT(AIHitConfig, (),
                      (normalAIVelocityRateRange, otherAIVelocityRateRange, velocityAIValueRange,
                       AIServeTypeWeight, shotType2Weights, attackAddWeight, defAddWeight))

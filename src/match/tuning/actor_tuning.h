// How players run, tire and are thrown back, and what robots like to play. Vectors named Param or
// ByCrit are lines with an end: slope x, offset y, limit z.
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
    Fix64_3 repelTimeParam, repelDisParam, repelRateParam;  // how the ball throws a hitter back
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
    Fix64 baseStunTime, fastestStunTime;  // the stiffness after a hit
    Fix64 runWaitTime;                    // before a robot starts to run
    Fix64_3 tiredParam;                   // z: factor on a tired hitter's scatter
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

// Ranges run from x to z.
struct AIHitConfig {
    Fix64_3 normalAIVelocityRateRange;  // of a far drop,
    Fix64_3 otherAIVelocityRateRange;   // of all others
    Fix64_3 velocityAIValueRange;
    Fix64_3 AIServeTypeWeight;                         // x: short serves, z: long ones
    std::map<ShotType, ShotWeights> shotType2Weights;  // answers by incoming shot
    std::map<ShotType, Fix64> attackAddWeight;
    std::map<ShotType, Fix64> defAddWeight;  // while its side trails
};
BOOST_DESCRIBE_STRUCT(AIHitConfig, (),
                      (normalAIVelocityRateRange, otherAIVelocityRateRange, velocityAIValueRange,
                       AIServeTypeWeight, shotType2Weights, attackAddWeight, defAddWeight))

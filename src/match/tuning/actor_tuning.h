// Settings for the actors: how fast they run, how much stamina hits cost, how far they are thrown
// back, and how robots choose their shots. The repel parameters and criticalHitRateByCrit describe
// a value that grows linearly: x is the slope, y the offset and z the maximum.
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
    // How a strong shot throws the receiver back: for how long, how far, and with which chance.
    Fix64_3 repelTimeParam, repelDisParam, repelRateParam;
    Fix64 baseCritDamageRate, extraCritRateParam;
    // Only affects the speed that the player sees after a smash.
    Fix64 smashExtraSpeedRateAboutPower;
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
    Fix64 baseStunTime, fastestStunTime;  // for how many seconds a hit stuns an actor
    Fix64 runWaitTime;                    // seconds after its hit until a robot runs back
    // z is a factor for the random deviation of a tired actor's shots. x and y are not used.
    Fix64_3 tiredParam;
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

// How robots play. Vectors whose names end with Range contain a range from x to z.
struct AIHitConfig {
    Fix64_3 normalAIVelocityRateRange;  // the strength of clears
    Fix64_3 otherAIVelocityRateRange;   // the strength of all other shots
    Fix64_3 velocityAIValueRange;
    Fix64_3 AIServeTypeWeight;  // x: the weight of short serves, z: of long ones
    std::map<ShotType, ShotWeights> shotType2Weights;  // the weights of returns, by received shot
    // How much each hit of the robot in a rally adds to the weights of its shots. defAddWeight is
    // used while the robot has fewer points than its opponent, otherwise attackAddWeight.
    std::map<ShotType, Fix64> attackAddWeight;
    std::map<ShotType, Fix64> defAddWeight;
};
BOOST_DESCRIBE_STRUCT(AIHitConfig, (),
                      (normalAIVelocityRateRange, otherAIVelocityRateRange, velocityAIValueRange,
                       AIServeTypeWeight, shotType2Weights, attackAddWeight, defAddWeight))

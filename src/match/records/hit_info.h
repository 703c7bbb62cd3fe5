// The data of a shot: HitOp is a planned shot, HitInfo a shot that hits the shuttle.
#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <span>

#include "match/fix/fix64_3.h"
#include "match/records/shot_type.h"

struct RVBattleConst {
    static constexpr int PERFECT_QUALITY = 0;
    static constexpr int BAD_QUALITY = 2;
};

// A hit of the shuttle. Angles are in degrees. Directions are 0 along +x and 90 along +z.
struct HitInfo {
    Fix64 speed;
    Fix64 heightAngle;  // the angle above the ground at which the shuttle leaves the racket
    Fix64 launchDirection;
    std::int64_t hitActorID = 0;
    Fix64_3 velocity;  // the velocity after the hit; zero: there is no hit
    Fix64 strengthRate;
    Fix64 strengthRateResult;
    Fix64_3 hitPoint;
    Fix64 strengthRateShow;  // the strength that the HUD shows
    ShotType shotType = ShotType::None;
    Fix64 deflectionAngle;  // the random deviation, as a share of the maximum: 0 to 1
    int shotQualityLevel = RVBattleConst::PERFECT_QUALITY;
    // The quality that the hit would have if the hitter were not exhausted. It shows whether the
    // swipe was in time.
    int freshQuality = RVBattleConst::PERFECT_QUALITY;
    SwipeTimeType swipeTimeType = SwipeTimeType::Random;

    bool IsEmpty() const { return velocity == Fix64_3(); }
    bool IsBadShot() const { return shotQualityLevel == RVBattleConst::BAD_QUALITY; }
    // Returns the velocity that follows from the speed and the angles, without the random
    // deviation.
    Fix64_3 GetBaseVelocity() const;
    void GenBaseVelocity() { velocity = GetBaseVelocity(); }

    // Reads a hit from the format that game_info.h describes.
    static HitInfo CreateByLongs(std::span<const std::int64_t> words);
    friend bool operator==(const HitInfo&, const HitInfo&) = default;
};
BOOST_DESCRIBE_STRUCT(HitInfo, (),
                      (speed, heightAngle, launchDirection, hitActorID, velocity, strengthRate,
                       strengthRateResult, hitPoint, strengthRateShow, shotType, deflectionAngle,
                       shotQualityLevel, freshQuality, swipeTimeType))

// A planned shot: a swipe of the player, or the choice of a robot.
struct HitOp {
    Fix64 angle;
    Fix64 velocityRate;
    Fix64 velocityValue;
    ShotType shotType = ShotType::None;
    Fix64 strengthRateShow;
    SwipeTimeType swipeTimeType = SwipeTimeType::Random;
    bool isHited = false;

    bool IsEmpty() const { return shotType == ShotType::None; }

    friend bool operator==(const HitOp&, const HitOp&) = default;
};
BOOST_DESCRIBE_STRUCT(HitOp, (),
                      (angle, velocityRate, velocityValue, shotType, strengthRateShow,
                       swipeTimeType, isHited))

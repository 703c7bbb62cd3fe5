// Numbers that only the picture of a match and the player's finger need.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string_view>

#include "engine/scene/math.h"
#include "match/fix/fix64_bounds.h"
#include "match/records/shot_type.h"

class BadmintonViewConfig {
  public:
    // A landing point outside of it, but inside the court, gets the tip that it is in.
    static constexpr Fix64Bounds forbiddenShowTipBounds{{0, 0, 0}, {4.94f, 13.16f}};
    // Where the lessons want the shuttle to land, by the number in the step; none for others.
    static const Fix64Bounds* GuideBadmintonFallPosition(int area);

    static constexpr float lobSwipeRate = 0.33f;
    static constexpr engine::Vector2 msVExtraRange{10, 15};

    // Of the circle that shows where to meet the shuttle.
    static float GetRadius(ShotType shotType, int qualityLv, bool isTired);
    // How much faster than drawn a run's animation plays.
    static float GetBaseMoveSpeedRate(std::string_view animationName);
};

// How a finger's way over the screen becomes a swipe. Lengths are pixels, times seconds.
struct SwipConfig {
    float moveTipDispearTime = 0, clickTipDispearTime = 0;
    bool isMirrorModule = false;
    float maxSwipeCMLength = 0, maxSmashCMLength = 0, minSwipeCMLength = 0;
    float shortSwipeTime = 0, middleSwipeTime = 0;  // longer ones are long
    float k = 0;                                    // sensitivity, unless the player sets one
};
BOOST_DESCRIBE_STRUCT(SwipConfig, (),
                      (moveTipDispearTime, clickTipDispearTime, isMirrorModule, maxSwipeCMLength,
                       maxSmashCMLength, minSwipeCMLength, shortSwipeTime, middleSwipeTime, k))

// The main camera. Lerp values are shares of the way per frame, angles degrees.
struct VirtualCameraConfig {
    engine::Vector3 initPos{0.75f, 11.54f, -21}, initRotation{27, -2.287f, 0};
    engine::Vector3 cameraRotationOffset{19.5f, 0, 0};
    float cameraHeight = 8.25f, cameraDistance = 0;  // from what it follows
    float followWeight = 2, lookAtTargetWeight = 1;
    float thresholdXForPos = 3, thresholdXForRot = 1,
          thresholdZPos = 0;  // what moves less is still
    float limitZ = 0.01f;
    float lerpRotationValue = 0.05f;
    float lerpPosXValue = 0.1f, lerpPosYValue = 0.05f, lerpPosZValue = 0.05f;
    float lerpFOVValue = 0.5f;
    float baseFOV = 42, extraFOV = 80;
    float maxPitchAngle = 14;
    int blendStyle = 1;
    float baseHeight = 2.8f;
    float YawRatio = 3.8f, FOVRatio = 5.5f;
    float yawLerp = 0.02f, fovLerp = 0.01f;
};
BOOST_DESCRIBE_STRUCT(VirtualCameraConfig, (),
                      (initPos, initRotation, cameraRotationOffset, cameraHeight, cameraDistance,
                       followWeight, lookAtTargetWeight, thresholdXForPos, thresholdXForRot,
                       thresholdZPos, limitZ, lerpRotationValue, lerpPosXValue, lerpPosYValue,
                       lerpPosZValue, lerpFOVValue, baseFOV, extraFOV, maxPitchAngle, blendStyle,
                       baseHeight, YawRatio, FOVRatio, yawLerp, fovLerp))

enum class TargetEnum { None, Player, Badminton };
BOOST_DESCRIBE_ENUM(TargetEnum, None, Player, Badminton)
enum class CameraType { None, Smash, SmashFinishShow, FlySmash, Custom, Main };
BOOST_DESCRIBE_ENUM(CameraType, None, Smash, SmashFinishShow, FlySmash, Custom, Main)

// A camera for one kind of moment. Times are seconds.
struct SubVirtualCameraConfig {
    engine::Vector3 position{0.75f, 11.54f, -21}, rotation{27, -2.287f, 0};
    float duration = 0;
    TargetEnum target = TargetEnum::None, follow = TargetEnum::None;
    CameraType cameraType = CameraType::None;
    float blendTime = 0.2f;
    int blendStyle = 1;
};
BOOST_DESCRIBE_STRUCT(SubVirtualCameraConfig, (),
                      (position, rotation, duration, target, follow, cameraType, blendTime,
                       blendStyle))

// Settings that only the view of a match and the player's input need.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string_view>

#include "engine/scene/math.h"
#include "match/fix/fix64_bounds.h"
#include "match/records/shot_type.h"

class BadmintonViewConfig {
  public:
    // If the shuttle lands inside the court but outside these bounds, a hint says that it was in.
    static constexpr Fix64Bounds forbiddenShowTipBounds{{0, 0, 0}, {4.94f, 13.16f}};
    // Returns the target area of a lesson step by its number, or null.
    static const Fix64Bounds* GuideBadmintonFallPosition(int area);

    static constexpr float lobSwipeRate = 0.33f;
    static constexpr engine::Vector2 msVExtraRange{10, 15};

    // Returns the radius of the circle that shows where to hit the shuttle.
    static float GetRadius(ShotType shotType, int qualityLv, bool isTired);
    // Returns the playback speed of a run's animation.
    static float GetBaseMoveSpeedRate(std::string_view animationName);
};

// How the movement of a pointer becomes a swipe. Lengths are in pixels, times in seconds.
struct SwipConfig {
    float moveTipDispearTime = 0, clickTipDispearTime = 0;
    bool isMirrorModule = false;
    float maxSwipeCMLength = 0, maxSmashCMLength = 0, minSwipeCMLength = 0;
    float shortSwipeTime = 0, middleSwipeTime = 0;  // longer times are long swipes
    float k = 0;                                    // the default sensitivity
};
BOOST_DESCRIBE_STRUCT(SwipConfig, (),
                      (moveTipDispearTime, clickTipDispearTime, isMirrorModule, maxSwipeCMLength,
                       maxSmashCMLength, minSwipeCMLength, shortSwipeTime, middleSwipeTime, k))

// The main camera. Lerp values are the share of the way per frame; angles are in degrees.
struct VirtualCameraConfig {
    engine::Vector3 initPos{0.75f, 11.54f, -21}, initRotation{27, -2.287f, 0};
    engine::Vector3 cameraRotationOffset{19.5f, 0, 0};
    float cameraHeight = 8.25f, cameraDistance = 0;  // from its target
    float followWeight = 2, lookAtTargetWeight = 1;
    float thresholdXForPos = 3, thresholdXForRot = 1,
          thresholdZPos = 0;  // smaller movements are ignored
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

// The camera for one type of moment. Times are in seconds.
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

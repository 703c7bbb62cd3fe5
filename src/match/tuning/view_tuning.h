// Settings for the view of a match and for the player's input. They don't affect the simulation.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string_view>

#include "engine/scene/math.h"
#include "match/fix/fix64_bounds.h"
#include "match/records/shot_type.h"

class BadmintonViewConfig {
  public:
    // If a shuttle lands inside the court but outside these bounds, it was close to the line. The
    // player then sees a hint that it was in.
    static constexpr Fix64Bounds forbiddenShowTipBounds{{0, 0, 0}, {4.94f, 13.16f}};
    // Returns the area that the player has to hit in a step of a lesson, by its number. Null if the
    // number is unknown.
    static const Fix64Bounds* GuideBadmintonFallPosition(int area);

    static constexpr float lobSwipeRate = 0.33f;
    static constexpr engine::Vector2 msVExtraRange{10, 15};

    // Returns the minimum radius of the ring that shows where the player's shot will land. The ring
    // is larger if the possible landing points are far apart.
    static float GetRadius(ShotType shotType, int qualityLv, bool isTired);
    // Returns the playback speed for the animation of a run.
    static float GetBaseMoveSpeedRate(std::string_view animationName);
};

// Settings that determine how the movement of a pointer (touch or mouse) becomes a swipe. Lengths
// are in pixels, times in seconds.
struct SwipConfig {
    float moveTipDispearTime = 0, clickTipDispearTime = 0;
    bool isMirrorModule = false;
    float maxSwipeCMLength = 0, maxSmashCMLength = 0, minSwipeCMLength = 0;
    // A swipe is short up to shortSwipeTime, middle up to middleSwipeTime, and long after that.
    float shortSwipeTime = 0, middleSwipeTime = 0;
    float k = 0;  // the default sensitivity

    // Returns the length of the longest swipe that plays a drop. Longer ones play a clear.
    float MaxDropLength() const { return maxSwipeCMLength * BadmintonViewConfig::lobSwipeRate; }
};
BOOST_DESCRIBE_STRUCT(SwipConfig, (),
                      (moveTipDispearTime, clickTipDispearTime, isMirrorModule, maxSwipeCMLength,
                       maxSmashCMLength, minSwipeCMLength, shortSwipeTime, middleSwipeTime, k))

// The settings of the main camera. Lerp values are the share of the remaining distance by which the
// camera moves in each frame. Angles are in degrees.
struct VirtualCameraConfig {
    engine::Vector3 initPos{0.75f, 11.54f, -21}, initRotation{27, -2.287f, 0};
    engine::Vector3 cameraRotationOffset{19.5f, 0, 0};
    float cameraHeight = 8.25f, cameraDistance = 0;  // distances from the camera's target
    float followWeight = 2, lookAtTargetWeight = 1;
    // The camera ignores smaller movements of its target.
    float thresholdXForPos = 3, thresholdXForRot = 1, thresholdZPos = 0;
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

// The settings of a camera that takes over for one type of moment, such as a smash. Times are in
// seconds.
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

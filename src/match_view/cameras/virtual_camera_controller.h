// Controls the main camera of a match: it stays behind the player, looks at the opponent, and lifts
// and widens its view for high and crossing shots. In each frame it covers a part of the way.
#pragma once

#include "engine/anim/curve.h"
#include "engine/draw/virtual_camera.h"
#include "match/tuning/view_tuning.h"

// A movement that is added to the others once.
struct CurveVectorData : engine::Asset {
    engine::Curve curve;  // from 0 to 1
    engine::Vector3 offset;
    float durationTime = 0;
};

class VirtualCameraControlller : public engine::Component, public VirtualCameraConfig {
  public:
    VirtualCameraControlller();

    engine::Ref<engine::Camera> mainCamera;  // null: does not tilt towards the opponent
    engine::Ref<engine::SceneObject> follow, lookAt;
    float centerZ = 0;
    engine::Bounds deadBoundingBox{{2.35f, 1.1f, -2.5f}, {1.975f, 1.685f, 2.5f}};
    engine::AssetRef<CurveVectorData> curveData;
    float curveTime = 999;  // seconds since the start of that movement

    // For shots that pass the player: the smallest angle between the shot and the way to the
    // player, and the smallest distance between the shuttle and the player.
    float B2PAngle_BaseAngle = 20, B2PAngle_XZDistance = 2.5f;
    float B2PAngle_YawRatio = 0.15f, B2PAngle_FOVRatio = 0.3f;

    bool IsGuideControl = false;  // a guide moves the camera meanwhile

    // Applies the settings from the camera's document.
    void SyncProps(const VirtualCameraConfig& config);
    void TestDoCurse() { curveTime = 0; }

    engine::Vector3 CalculateTargetPosition() const;
    engine::Vector3 CalculateTargetRotation() const;
    float CalculateTargetFOV() const;
    engine::Vector3 LerpPosition(engine::Vector3 current, engine::Vector3 target) const;
    engine::Vector3 LerpRotation(engine::Vector3 current, engine::Vector3 target) const;
    float LerpFOV(float target) const;
    // Returns the angle between the shot and the way to the player, in degrees. 0 if the player hit
    // last, or if the shuttle is close.
    float GetB2PAngle() const;

    void OnCreated() override;
    void OnLateFrame() override;
    static constexpr int FrameOrder = 50;  // after the players, before CameraBrain
    BOOST_DESCRIBE_CLASS(VirtualCameraControlller, (engine::Component), (TestDoCurse), (), ())

  private:
    // Returns additional degrees for shots that are very high or pass the player.
    float Excess(float angleRatio, float heightRatio) const;

    engine::Ref<engine::VirtualCamera> cam_;
};

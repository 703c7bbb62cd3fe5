// Controls the main camera of a match. The camera stays behind the player and looks at the
// opponent. For high shots, and for shots that pass the player, it looks up and shows more of the
// court. In each frame, it covers only a part of the distance to its new position, so that it moves
// smoothly.
#pragma once

#include "engine/anim/curve.h"
#include "engine/draw/virtual_camera.h"
#include "match/tuning/view_tuning.h"

// An additional movement that the camera makes once. At each moment, the camera is shifted by
// `offset` times the value of `curve`.
struct CurveVectorData : engine::Asset {
    engine::Curve curve;  // input: the elapsed share of durationTime, 0 to 1
    engine::Vector3 offset;
    float durationTime = 0;
};

class VirtualCameraControlller : public engine::Component, public VirtualCameraConfig {
  public:
    VirtualCameraControlller();

    engine::Ref<engine::Camera> mainCamera;  // null: the camera does not tilt towards the opponent
    engine::Ref<engine::SceneObject> follow, lookAt;
    float centerZ = 0;
    engine::Bounds deadBoundingBox{{2.35f, 1.1f, -2.5f}, {1.975f, 1.685f, 2.5f}};
    engine::AssetRef<CurveVectorData> curveData;
    float curveTime = 999;  // seconds since the movement in curveData began; 999: it is over

    // The camera looks up and shows more of the court if the opponent's shot will pass the player.
    // This is the case if the shot is more than B2PAngle_BaseAngle (degrees) away from the
    // direction to the player. Shuttles closer than B2PAngle_XZDistance (metres) are ignored.
    float B2PAngle_BaseAngle = 20, B2PAngle_XZDistance = 2.5f;
    float B2PAngle_YawRatio = 0.15f, B2PAngle_FOVRatio = 0.3f;

    bool IsGuideControl = false;  // true: a guide moves the camera instead of this class

    // Applies the settings from virtualCameraConfig.json.
    void SyncProps(const VirtualCameraConfig& config);
    void TestDoCurse() { curveTime = 0; }

    engine::Vector3 CalculateTargetPosition() const;
    engine::Vector3 CalculateTargetRotation() const;
    float CalculateTargetFOV() const;
    engine::Vector3 LerpPosition(engine::Vector3 current, engine::Vector3 target) const;
    engine::Vector3 LerpRotation(engine::Vector3 current, engine::Vector3 target) const;
    float LerpFOV(float target) const;
    // Returns the angle between the direction of the last shot and the direction from the shuttle
    // to the player, in degrees. Returns 0 if the player made this shot, or if the shuttle is
    // close.
    float GetB2PAngle() const;

    void OnCreated() override;
    void OnLateFrame() override;
    static constexpr int FrameOrder = 50;  // updated after the players and before CameraBrain
    BOOST_DESCRIBE_CLASS(VirtualCameraControlller, (engine::Component), (TestDoCurse), (), ())

  private:
    // Returns by how many degrees the camera looks up or widens its view for the current shot.
    float Excess(float angleRatio, float heightRatio) const;

    engine::Ref<engine::VirtualCamera> cam_;
};

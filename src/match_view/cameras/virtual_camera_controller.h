// Steers the main camera of a match: it stands behind the player, looks at the opponent, and lifts
// and widens its view for high and crossing shots. In each frame it goes a part of the way.
#pragma once

#include "engine/anim/curve.h"
#include "engine/draw/virtual_camera.h"
#include "match/tuning/view_tuning.h"

// A movement on top of the others, once.
struct CurveVectorData : engine::Asset {
    engine::Curve curve;  // from 0 to 1
    engine::Vector3 offset;
    float durationTime = 0;
};

class VirtualCameraControlller : public engine::Component, public VirtualCameraConfig {
  public:
    VirtualCameraControlller();

    engine::Ref<engine::Camera> mainCamera;  // tilts towards the opponent, when it is set
    engine::Ref<engine::SceneObject> follow, lookAt;
    float centerZ = 0;
    engine::Bounds deadBoundingBox{{2.35f, 1.1f, -2.5f}, {1.975f, 1.685f, 2.5f}};
    engine::AssetRef<CurveVectorData> curveData;
    float curveTime = 999;  // into that movement

    // For shots that pass the player: from which angle between the shot and the way to him.
    float B2PAngle_BaseAngle = 20, B2PAngle_XZDistance = 2.5f;
    float B2PAngle_YawRatio = 0.15f, B2PAngle_FOVRatio = 0.3f;

    bool IsGuideControl = false;  // a guide moves the camera meanwhile

    // Everything that the document of the camera says.
    void SyncProps(const VirtualCameraConfig& config);
    void TestDoCurse() { curveTime = 0; }

    engine::Vector3 CalculateTargetPosition() const;
    engine::Vector3 CalculateTargetRotation() const;
    float CalculateTargetFOV() const;
    engine::Vector3 LerpPosition(engine::Vector3 current, engine::Vector3 target) const;
    engine::Vector3 LerpRotation(engine::Vector3 current, engine::Vector3 target) const;
    float LerpFOV(float target) const;
    // In degrees; 0 unless the opponent hit last.
    float GetB2PAngle() const;

    void OnCreated() override;
    void OnLateFrame() override;
    static constexpr int FrameOrder = 50;  // behind the players, before the camera's brain
    BOOST_DESCRIBE_CLASS(VirtualCameraControlller, (engine::Component), (TestDoCurse), (), ())

  private:
    // Degrees for the angle or the height of a shot that is beyond the ordinary.
    float Excess(float angleRatio, float heightRatio) const;

    engine::Ref<engine::VirtualCamera> cam_;
};

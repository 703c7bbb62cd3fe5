// The cameras of matches: the main one, and one for each type of special moment, which takes over
// for a while. They are created from the documents in ingameConfs/camera.
#pragma once

#include "engine/draw/virtual_camera.h"
#include "engine/tasks/task.h"
#include "match/tuning/view_tuning.h"

// What a camera is aimed at, and for how many seconds it is used. 0: until the next SwitchTo().
struct TranslationInfo {
    float durationTime = 0;
    TargetEnum lookAtEnum = TargetEnum::None, followEnum = TargetEnum::None;
};

struct CameraInfo {
    CameraType cameraType = CameraType::None;
    engine::Ref<engine::VirtualCamera> vcam;
    TranslationInfo translationInfo;
};

class VirtualCameraManager : public engine::Component {
  public:
    // Also creates the real camera that they control. Called for the application's first scene.
    static void Create();

    // Destroys all cameras, and creates them again when their documents are loaded.
    void Init();
    void ClearAllCameras();

    // Does nothing if there is no such camera.
    void SwitchTo(CameraType target);
    void Shake(float duration, float amplitude, float frequency);
    void OnEnterGame(engine::SceneObject* player, engine::SceneObject* badminton);
    CameraType GetCurrentCameraType() const { return currentCamera_; }

    void AddVirtualCamera(engine::VirtualCamera& camera, const TranslationInfo& info);
    // Replaces an existing rule for the same pair.
    void AddBlendRule(const std::string& from, const std::string& to, engine::BlendStyle style,
                      float time);
    // Returns the first type whose name contains this one, in any case, or Custom if there is none.
    static CameraType ParseCameraTypeFromName(std::string_view name);

    const std::vector<CameraInfo>& AllCameras() const { return allCameras_; }

    BOOST_DESCRIBE_CLASS(VirtualCameraManager, (engine::Component), (), (), ())

  private:
    void BuildMainCamera(const VirtualCameraConfig& config);
    void BuildCamera(const SubVirtualCameraConfig& config);
    // If a camera has no target at all, makes it keep the current view.
    static void KeepCurrentView(const CameraInfo& info);
    engine::VirtualCamera& CreateCamera(const std::string& name);
    engine::Task<> RevertToMainAfterDelay(float delay);
    engine::Task<> StopShakeAfter(float duration);
    void SetNoise(float amplitude, float frequency);

    std::vector<CameraInfo> allCameras_;
    CameraType currentCamera_ = CameraType::Main;
    std::vector<engine::BlendRule> rules_;
    engine::AssetRef<engine::NoiseProfile> shakeProfile_;
    // Each of these tasks runs until its owner is replaced.
    std::unique_ptr<engine::Owner> loading_, revert_, shake_;
};

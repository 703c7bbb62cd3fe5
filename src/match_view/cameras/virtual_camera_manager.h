// The cameras of matches: the main one, and one for each kind of moment, which takes over for a
// while and hands back. Made of the documents in ingameConfs/camera.
#pragma once

#include "engine/draw/virtual_camera.h"
#include "engine/tasks/task.h"
#include "match/tuning/view_tuning.h"

// What a camera is aimed at, and how long it stays; 0: until somebody switches.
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
    // With the real camera that they steer, for the application's first scene.
    static void Create();

    // Makes all cameras anew, as their documents arrive.
    void Init();
    void ClearAllCameras();

    // Nothing happens when there is no such camera.
    void SwitchTo(CameraType target);
    void Shake(float duration, float amplitude, float frequency);
    void OnEnterGame(engine::SceneObject* player, engine::SceneObject* badminton);
    CameraType GetCurrentCameraType() const { return currentCamera_; }

    void AddVirtualCamera(engine::VirtualCamera& camera, const TranslationInfo& info);
    // One rule for each pair.
    void AddBlendRule(const std::string& from, const std::string& to, engine::BlendStyle style,
                      float time);
    // A part of the name is enough, in any case; Custom for a name that no type has.
    static CameraType ParseCameraTypeFromName(std::string_view name);

    const std::vector<CameraInfo>& AllCameras() const { return allCameras_; }

    BOOST_DESCRIBE_CLASS(VirtualCameraManager, (engine::Component), (), (), ())

  private:
    void BuildMainCamera(const VirtualCameraConfig& config);
    void BuildCamera(const SubVirtualCameraConfig& config);
    // One that neither follows nor watches anybody keeps the view that it takes over.
    static void Hold(const CameraInfo& info);
    engine::VirtualCamera& CreateCamera(const std::string& name);
    engine::Task<> RevertToMainAfterDelay(float delay);
    engine::Task<> StopShakeAfter(float duration);
    void SetNoise(float amplitude, float frequency);

    std::vector<CameraInfo> allCameras_;
    CameraType currentCamera_ = CameraType::Main;
    std::vector<engine::BlendRule> rules_;
    engine::AssetRef<engine::NoiseProfile> shakeProfile_;
    // What runs until its owner is replaced.
    std::unique_ptr<engine::Owner> loading_, revert_, shake_;
};

// The virtual cameras of matches: the main camera, and one for each special moment, such as a
// smash, which replaces the main camera for some seconds. They are defined by the files in
// AssetRaw/Config/ingameConfs/camera.
#pragma once

#include "engine/draw/virtual_camera.h"
#include "engine/tasks/task.h"
#include "match/tuning/view_tuning.h"

// What a virtual camera follows and looks at, and for how many seconds it is used. 0 seconds: until
// the next SwitchTo().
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
    // Creates this manager and the real camera, which shows what the current virtual camera sees.
    // Called for the application's first scene.
    static void Create();

    // Destroys all virtual cameras, and creates them again as soon as their configuration files are
    // loaded.
    void Init();
    void ClearAllCameras();

    // Shows the view of this camera. Does nothing if there is no such camera.
    void SwitchTo(CameraType target);
    void Shake(float duration, float amplitude, float frequency);
    void OnEnterGame(engine::SceneObject* player, engine::SceneObject* badminton);
    CameraType GetCurrentCameraType() const { return currentCamera_; }

    void AddVirtualCamera(engine::VirtualCamera& camera, const TranslationInfo& info);
    // Sets how the view changes from one camera to another. Replaces an earlier rule for the same
    // two cameras.
    void AddBlendRule(const std::string& from, const std::string& to, engine::BlendStyle style,
                      float time);
    // Returns the first type whose name contains `name`, ignoring upper and lower case. Returns
    // Custom if there is none.
    static CameraType ParseCameraTypeFromName(std::string_view name);

    const std::vector<CameraInfo>& AllCameras() const { return allCameras_; }

    BOOST_DESCRIBE_CLASS(VirtualCameraManager, (engine::Component), (), (), ())

  private:
    void BuildMainCamera(const VirtualCameraConfig& config);
    void BuildCamera(const SubVirtualCameraConfig& config);
    // Moves a virtual camera that follows nothing to the position of the current view. Otherwise
    // the view would jump when this camera is switched on.
    static void KeepCurrentView(const CameraInfo& info);
    engine::VirtualCamera& CreateCamera(const std::string& name);
    engine::Task<> RevertToMainAfterDelay(float delay);
    engine::Task<> StopShakeAfter(float duration);
    void SetNoise(float amplitude, float frequency);

    std::vector<CameraInfo> allCameras_;
    CameraType currentCamera_ = CameraType::Main;
    std::vector<engine::BlendRule> rules_;
    engine::AssetRef<engine::NoiseProfile> shakeProfile_;
    // The owners of running tasks. Replacing an owner cancels its task.
    std::unique_ptr<engine::CancellationSource> loading_, revert_, shake_;
};

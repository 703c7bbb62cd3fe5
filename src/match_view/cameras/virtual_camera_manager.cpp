/*
 * Builds the virtual cameras of a match from two configuration files and decides which one is
 * shown. Create() sets up the real camera and the manager, and Init() clears the old state and
 * starts loading; the cameras exist only after the callbacks have run. SwitchTo() selects a camera
 * through its priority, and the CameraBrain blends the views by the rules collected here. Timed
 * switches and shakes run as tasks, each owned by a member, so that a newer request or
 * ClearAllCameras() cancels the older one.
 */
#include "match_view/cameras/virtual_camera_manager.h"

#include <boost/algorithm/string/predicate.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <boost/describe/enumerators.hpp>

#include "core/app.h"
#include "core/utils/json_helper.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/wait.h"
#include "match_view/cameras/virtual_camera_controller.h"
#include "match_view/load_asset.h"

using engine::SceneObject;
using engine::VirtualCamera;

COMPONENT(VirtualCameraManager);

namespace {

constexpr float ToMainBlendTime = 0.15f;
constexpr int ChosenPriority = 100;

// Null while there is no main camera; callers then skip the brain.
engine::CameraBrain* Brain() {
    engine::Camera* const camera = engine::Camera::Main();
    return camera ? camera->Object().Get<engine::CameraBrain>() : nullptr;
}

}  // namespace

void VirtualCameraManager::Create() {
    // The real camera has to come first: Init() looks for its brain, and BuildMainCamera() places
    // it.
    SceneObject& camera = SceneObject::Create("MainCamera");
    camera.AddComponent<engine::Camera>();
    camera.AddComponent<engine::CameraBrain>();
    auto& manager =
        SceneObject::Create("VirtualCameraManager").AddComponent<VirtualCameraManager>();
    App::Instance->virtualCameraManager = &manager;
    manager.Init();
}

void VirtualCameraManager::Init() {
    // Also cancels loading that an earlier Init() started. Otherwise its callbacks would add the
    // same cameras a second time.
    ClearAllCameras();
    if (const std::string& shake = App::Instance->shakeProfile6D; !shake.empty())
        LoadAsset<engine::NoiseProfile>(this, shake,
                                        [this](const auto& profile) { shakeProfile_ = profile; });
    loading_ = std::make_unique<engine::CancellationSource>();
    const std::string folder = "AssetRaw/Config/ingameConfs/camera/";
    // Both files share one source, so they are cancelled together. Neither callback needs the
    // result of the other.
    JsonHelper::LoadJson<VirtualCameraConfig>(
        loading_.get(), folder + "virtualCameraConfig.json",
        [this](const VirtualCameraConfig& config) { BuildMainCamera(config); });
    JsonHelper::LoadJson<std::vector<SubVirtualCameraConfig>>(
        loading_.get(), folder + "subVirtualCameraConfig.json",
        [this](const std::vector<SubVirtualCameraConfig>& configs) {
            for (const SubVirtualCameraConfig& config : configs) BuildCamera(config);
        });
}

void VirtualCameraManager::ClearAllCameras() {
    // The tasks end first, because they work on the cameras destroyed below.
    loading_.reset();
    revert_.reset();
    shake_.reset();
    for (const CameraInfo& info : allCameras_)
        if (info.vcam) info.vcam->Object().Destroy();
    allCameras_.clear();
    currentCamera_ = CameraType::Main;
    rules_.clear();
    // The brain holds its own copy of the rules, which has to be emptied as well.
    if (engine::CameraBrain* const brain = Brain()) brain->rules.clear();
}

VirtualCamera& VirtualCameraManager::CreateCamera(const std::string& name) {
    return SceneObject::Create(name, &Object()).AddComponent<VirtualCamera>();
}

void VirtualCameraManager::BuildMainCamera(const VirtualCameraConfig& config) {
    // The real camera starts at the same pose as the virtual one, so the first picture already
    // fits the configuration.
    if (engine::Camera* const camera = engine::Camera::Main()) {
        camera->Transform().SetPosition(config.initPos);
        camera->Transform().SetEuler(config.initRotation);
        camera->fieldOfView = config.baseFOV;
    }
    VirtualCamera& main = CreateCamera("Main");
    main.fieldOfView = config.baseFOV;
    auto& controller = main.Object().AddComponent<VirtualCameraControlller>();
    controller.SyncProps(config);
    App::Instance->virCam = &controller;
    // The empty info means no time limit and no targets: this camera is moved by its controller,
    // not by follow and aim components.
    AddVirtualCamera(main, {});
    AddBlendRule(std::string(engine::CameraBrain::AnyCamera), "Main",
                 static_cast<engine::BlendStyle>(config.blendStyle), ToMainBlendTime);
}

void VirtualCameraManager::BuildCamera(const SubVirtualCameraConfig& config) {
    // The name matters beyond display: AddVirtualCamera() derives the type from it again, and the
    // blend rule refers to it. A value without an enumerator is named "Custom".
    const std::string name = boost::describe::enum_to_string(config.cameraType, "Custom");
    VirtualCamera& camera = CreateCamera(name);
    if (config.follow != TargetEnum::None) camera.Object().AddComponent<engine::CameraFollow>();
    if (config.target != TargetEnum::None) camera.Object().AddComponent<engine::CameraAim>();
    // The order fills lookAtEnum with `target` and followEnum with `follow`; OnEnterGame() relies
    // on this.
    AddVirtualCamera(camera, {config.duration, config.target, config.follow});
    AddBlendRule(std::string(engine::CameraBrain::AnyCamera), name,
                 static_cast<engine::BlendStyle>(config.blendStyle), config.blendTime);
}

CameraType VirtualCameraManager::ParseCameraTypeFromName(std::string_view name) {
    CameraType found = CameraType::Custom;
    bool isFound = false;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<CameraType>>([&](auto type) {
        // The loop over the enumerators cannot be left early, so the flag skips the rest. If
        // several names match, the one declared first wins. An empty name is contained in every
        // name and yields the first type.
        if (isFound || !boost::icontains(type.name, name)) return;
        found = type.value;
        isFound = true;
    });
    return found;
}

void VirtualCameraManager::AddVirtualCamera(VirtualCamera& camera, const TranslationInfo& info) {
    const CameraType type = ParseCameraTypeFromName(camera.Name());
    // This priority applies until the first SwitchTo(), which sets all cameras to ChosenPriority
    // or 0.
    camera.priority = static_cast<int>(type);
    allCameras_.push_back({type, &camera, info});
}

void VirtualCameraManager::AddBlendRule(const std::string& from, const std::string& to,
                                        engine::BlendStyle style, float time) {
    // Removing the old rule first keeps at most one rule for each pair of names.
    std::erase_if(rules_, [&](const auto& rule) { return rule.from == from && rule.to == to; });
    rules_.push_back({from, to, style, time});
    // Hands over the whole list, so rules added while there was no brain arrive with the next one.
    if (engine::CameraBrain* const brain = Brain()) brain->rules = rules_;
}

void VirtualCameraManager::KeepCurrentView(const CameraInfo& info) {
    const engine::Camera* const view = engine::Camera::Main();
    const TranslationInfo& aim = info.translationInfo;
    // Cameras with a target get their pose from that target, so a copied pose is of use only to
    // the others.
    if (!view || !info.vcam || aim.lookAtEnum != TargetEnum::None ||
        aim.followEnum != TargetEnum::None)
        return;
    info.vcam->Transform().SetPosition(view->Transform().Position());
    info.vcam->Transform().SetRotation(view->Transform().Rotation());
    info.vcam->fieldOfView = view->fieldOfView;
}

void VirtualCameraManager::SwitchTo(CameraType target) {
    const auto info = std::ranges::find(allCameras_, target, &CameraInfo::cameraType);
    if (info == allCameras_.end()) return;
    // The main camera is left out because its controller keeps moving it, even while another
    // camera is shown.
    if (target != CameraType::Main) KeepCurrentView(*info);
    // Compares addresses, not types, so exactly one entry is chosen even if two share a type.
    for (const CameraInfo& other : allCameras_)
        if (other.vcam) other.vcam->priority = &other == &*info ? ChosenPriority : 0;
    currentCamera_ = target;
    // Replaced even if the new camera has no time limit, or the countdown of the previous one
    // would end it early. If a 3-second camera starts at 0 s and another at 2 s, the view returns
    // at 5 s, not at 3 s.
    revert_ = std::make_unique<engine::CancellationSource>();
    if (info->translationInfo.durationTime > 0)
        Detach(RevertToMainAfterDelay(info->translationInfo.durationTime), "RevertToMain",
               revert_->GetLife());
}

engine::Task<> VirtualCameraManager::RevertToMainAfterDelay(float delay) {
    co_await engine::Delay(static_cast<int>(delay * 1000));
    // SwitchTo() replaces revert_, which owns this very task, so nothing may follow this call.
    SwitchTo(CameraType::Main);
}

void VirtualCameraManager::SetNoise(float amplitude, float frequency) {
    // Every camera gets the noise, so a shake goes on when the view switches during it.
    for (const CameraInfo& info : allCameras_) {
        if (!info.vcam) continue;
        auto& noise = info.vcam->Object().GetOrAdd<engine::CameraNoise>();
        // The profile is loaded separately and may still be missing here; a later call then fills
        // it in.
        if (!noise.profile) noise.profile = shakeProfile_;
        noise.amplitude = amplitude;
        noise.frequency = frequency;
    }
}

void VirtualCameraManager::Shake(float duration, float amplitude, float frequency) {
    // Cancels the stop of an earlier shake, which would otherwise cut this one short.
    shake_ = std::make_unique<engine::CancellationSource>();
    SetNoise(amplitude, frequency);
    Detach(StopShakeAfter(duration), "Shake", shake_->GetLife());
}

engine::Task<> VirtualCameraManager::StopShakeAfter(float duration) {
    co_await engine::Delay(static_cast<int>(duration * 1000));
    SetNoise(0, 0);
}

void VirtualCameraManager::OnEnterGame(SceneObject* player, SceneObject* badminton) {
    const auto choose = [&](TargetEnum target) {
        return target == TargetEnum::Player      ? player
               : target == TargetEnum::Badminton ? badminton
                                                 : nullptr;
    };
    // The names in subVirtualCameraConfig.json are misleading: the camera follows the object in
    // "target", and looks at the object in "follow".
    for (const CameraInfo& info : allCameras_) {
        if (!info.vcam) continue;
        info.vcam->follow = choose(info.translationInfo.lookAtEnum);
        info.vcam->lookAt = choose(info.translationInfo.followEnum);
    }
}

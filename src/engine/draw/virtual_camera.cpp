/*
 * Chooses the enabled virtual camera with the highest priority and moves the real camera to its
 * pose. Enabled virtual cameras add themselves to a shared list, which the brain searches in each
 * late frame. By then, the follow and aim components have placed the virtual cameras, in that
 * order. Noise is added only to the pose that the brain computes, so the shake never builds up in
 * a virtual camera's own transform.
 */
#include "engine/draw/virtual_camera.h"

#include "engine/engine.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template_part.h"
#include "engine/tasks/clock.h"

namespace engine {

COMPONENT(VirtualCamera);
COMPONENT(CameraFollow);
COMPONENT(CameraAim);
COMPONENT(CameraNoise);
COMPONENT(CameraBrain);

namespace {

const bool registeredNoise = RegisterTemplatePart("noise", &ReadDescribedPart<NoiseProfile>);

// In the order in which they were enabled, which decides between cameras of equal priority.
struct VirtualCameras {
    std::vector<VirtualCamera*> live;

    static std::vector<VirtualCamera*>& Get() { return Engine::Part<VirtualCameras>().live; }
};

// Maps the elapsed share of a blend, from 0 to 1, to the share of the way covered. At t = 0.5,
// EaseIn gives 0.75 and EaseOut 0.25: EaseIn slows down at its end, EaseOut starts slowly.
float BlendShare(BlendStyle style, float t) {
    switch (style) {
        case BlendStyle::Cut:
            return 1;
        case BlendStyle::EaseInOut:
            return t * t * (3 - 2 * t);
        case BlendStyle::EaseIn:
            return t * (2 - t);
        case BlendStyle::EaseOut:
            return t * t;
        case BlendStyle::HardIn:
            return 1 - (1 - t) * (1 - t) * (1 - t);
        case BlendStyle::HardOut:
            return t * t * t;
        case BlendStyle::Linear:
            return t;
    }
    return 1;
}

// Adds up the waves for each axis. Each axis has its own frequency and phase, so that the axes do
// not move together.
Vector3 Sum(const std::vector<NoiseWave>& waves, float time) {
    Vector3 sum;
    for (const NoiseWave& wave : waves) {
        const float turn = time * wave.frequency * 2 * Pi;
        sum =
            sum + Vector3(std::sin(turn), std::sin(turn * 1.13f + 2), std::sin(turn * 0.87f + 4)) *
                      wave.amplitude;
    }
    return sum;
}

}  // namespace

void VirtualCamera::OnEnabled() {
    VirtualCameras::Get().push_back(this);
}
void VirtualCamera::OnDisabled() {
    std::erase(VirtualCameras::Get(), this);
}

void CameraFollow::OnLateFrame() {
    const VirtualCamera* camera = Object().Get<VirtualCamera>();
    if (!camera || !camera->follow) return;
    const Vector3 goal = camera->follow->Transform().Position() + offset;
    // The distance to the goal shrinks in each frame. After `damping` seconds, 1% of it is left.
    const float left = damping > 0 ? std::pow(0.01f, Clock::DeltaTime() / damping) : 0;
    // Starts at the goal, so `left` is the share of the distance that remains. With a damping of
    // 1, a step of 0.5 seconds leaves 10% and a second one 1%, the same as a single step of 1
    // second.
    Transform().SetPosition(Lerp(goal, Transform().Position(), left));
}

void CameraAim::OnLateFrame() {
    const VirtualCamera* camera = Object().Get<VirtualCamera>();
    if (!camera || !camera->lookAt) return;
    const Vector3 direction = camera->lookAt->Transform().Position() - Transform().Position();
    // At almost no distance there is no usable direction, so the camera keeps its rotation.
    if (Length(direction) > 1e-4f) Transform().SetRotation(Quaternion::Look(direction));
}

CameraBrain::Pose CameraBrain::PoseOf(const VirtualCamera& camera) {
    Pose pose{camera.Transform().Position(), camera.Transform().Rotation(), camera.fieldOfView};
    const CameraNoise* noise = camera.Object().Get<CameraNoise>();
    if (!noise || noise->amplitude == 0) return pose;
    static const NoiseProfile defaultProfile = [] {
        NoiseProfile defaultProfile;
        defaultProfile.position = {{4, 0.03f}, {9, 0.015f}};
        defaultProfile.rotation = {{5, 0.3f}, {11, 0.15f}};
        return defaultProfile;
    }();
    const NoiseProfile& profile = noise->profile ? *noise->profile : defaultProfile;
    const float time = static_cast<float>(Clock::Time()) * noise->frequency;
    // Uses the rotation before it is shaken, so that the offset follows the camera's own axes.
    pose.position =
        pose.position + pose.rotation * (Sum(profile.position, time) * noise->amplitude);
    pose.rotation =
        pose.rotation * Quaternion::FromEuler(Sum(profile.rotation, time) * noise->amplitude);
    return pose;
}

void CameraBrain::StartBlend(const std::string& to) {
    const auto fits = [](const std::string& name, const std::string& camera) {
        return name == AnyCamera || name == camera;
    };
    // Applies if no rule fits: a time of 0 ends the blend at once.
    blend_ = {liveName_, to, BlendStyle::Cut, 0};
    for (const BlendRule& rule : rules)
        if (fits(rule.from, liveName_) && fits(rule.to, to)) blend_ = rule;
    // The first camera is shown without a blend.
    if (liveName_.empty()) blend_.time = 0;
    blendTime_ = 0;
    // Must come after the rules are compared, because they need the name of the previous camera.
    liveName_ = to;
}

void CameraBrain::OnLateFrame() {
    Camera* camera = Object().Get<Camera>();
    VirtualCamera* best = nullptr;
    for (VirtualCamera* candidate : VirtualCameras::Get())
        if (!best || candidate->priority >= best->priority) best = candidate;
    if (!camera || !best) return;

    if (live_.Get() != best) {
        // Starts from the current view rather than the previous camera's pose, so a blend that is
        // interrupted halfway continues without a jump.
        start_ = {Transform().Position(), Transform().Rotation(), camera->fieldOfView};
        StartBlend(best->Name());
        live_ = best;
    }
    blendTime_ += Clock::DeltaTime();
    const float t =
        blendTime_ < blend_.time ? BlendShare(blend_.style, blendTime_ / blend_.time) : 1;
    // Computed anew in each frame while start_ stays fixed, so the blend still arrives at a camera
    // that moves.
    const Pose goal = PoseOf(*best);
    Transform().SetPosition(Lerp(start_.position, goal.position, t));
    Transform().SetRotation(Slerp(start_.rotation, goal.rotation, t));
    camera->fieldOfView = Lerp(start_.fieldOfView, goal.fieldOfView, t);
}

}  // namespace engine

#include "match_view/characters/foot_steps.h"

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/clock.h"

using engine::Vector3;

COMPONENT(FootSteps);

namespace {

// All lengths are in metres.

// If the body moves further in one frame, it was placed there. Then it takes no steps.
constexpr float MaxMovement = 0.5f;
// The steps adapt to a new speed of the body within about this time.
constexpr float AdaptSeconds = 0.05f;
// Faster bodies take quicker steps, and longer ones if the steps can't be quicker.
constexpr float StepLength = 0.35f, MinStepSeconds = 0.1f, MaxStepSeconds = 0.2f;
// A foot that is closer to its place does not step.
constexpr float MinStep = 0.08f;
// A foot that is further behind steps even if the other foot is still in the air.
constexpr float MaxBehind = 0.35f;
// How high a foot is lifted for each metre of its step, and how far it is then tilted.
constexpr float LiftShare = 0.35f, MaxLift = 0.17f, DegreesPerLift = 260;

}  // namespace

void FootSteps::OnLateFrame() {
    states_.resize(feet.size());
    const float seconds = engine::Clock::DeltaTime();
    FollowBody(seconds);
    const bool isOtherClip = std::exchange(isClipReplaced_, false);
    const bool hasChanged = std::exchange(tookSteps_, takesSteps) != takesSteps;
    for (std::size_t i = 0; i < feet.size(); ++i) {
        if (!feet[i]) continue;
        Foot& foot = states_[i];
        if (!foot.shown) foot.shown = feet[i]->Transform().Position();
        // Without a step, the foot would leap to its place in the new clip.
        if (foot.state == State::Stepping ? isOtherClip || hasChanged
                                          : isOtherClip && foot.state == State::Animated)
            foot.Begin(State::Stepping, *foot.shown);
    }
    if (takesSteps) StartStep();
    for (std::size_t i = 0; i < feet.size(); ++i) {
        if (!feet[i]) continue;
        if (states_[i].state != State::Animated) Step(states_[i], *feet[i], seconds);
        states_[i].shown = feet[i]->Transform().Position();
    }
}

void FootSteps::FollowBody(float seconds) {
    const Vector3 position = Transform().Position();
    Vector3 movement = position - std::exchange(bodyPosition_, position);
    movement.y = 0;
    if (engine::Length(movement) > MaxMovement) {
        states_.assign(feet.size(), {});
        velocity_ = {};
    } else if (seconds > 0) {
        velocity_ = engine::Lerp(velocity_, movement * (1 / seconds),
                                 engine::Clamp01(seconds / AdaptSeconds));
    }
}

float FootSteps::StepSeconds() const {
    return std::clamp(StepLength / std::max(engine::Length(velocity_), 0.01f), MinStepSeconds,
                      MaxStepSeconds);
}

Vector3 FootSteps::Landing(const engine::SceneObject& node, float seconds) const {
    // The foot lands in front of the body, which passes over it while the other foot steps.
    return node.Transform().Position() + velocity_ * (seconds + StepSeconds() / 2);
}

// Starts a step of the foot that is furthest from its place.
void FootSteps::StartStep() {
    Foot* next = nullptr;
    float furthest = std::max(MinStep, engine::Length(velocity_) * StepSeconds() * 0.9f);
    bool isOtherInAir = false, isBehind = false;
    for (std::size_t i = 0; i < feet.size(); ++i) {
        if (!feet[i]) continue;
        Foot& foot = states_[i];
        const Vector3 place = feet[i]->Transform().Position();
        if (foot.state == State::Animated) foot.Begin(State::Standing, *foot.shown);
        isOtherInAir |= foot.state == State::Stepping;
        const float distance = engine::Length(Landing(*feet[i], 0) - foot.position);
        if (foot.state == State::Stepping || distance < furthest) continue;
        next = &foot;
        furthest = distance;
        isBehind = engine::Length(place - foot.position) > MaxBehind;
    }
    if (next && (!isOtherInAir || isBehind)) next->Begin(State::Stepping, next->position);
}

void FootSteps::Step(Foot& foot, engine::SceneObject& node, float seconds) const {
    engine::Transform& transform = node.Transform();
    const Vector3 place = transform.Position();
    // When another animation begins, a last step takes the foot to its place in that animation.
    if (!takesSteps && foot.state == State::Standing) foot.Begin(State::Stepping, foot.position);
    if (foot.state == State::Standing)
        return transform.SetPosition({foot.position.x, place.y, foot.position.z});

    const float length = takesSteps ? StepSeconds() : MinStepSeconds;
    const float progress = foot.progress + seconds / length;
    const Vector3 goal = takesSteps ? Landing(node, length * (1 - progress)) : place;
    foot.progress = std::min(progress, 1.0f);
    const float share = foot.progress * foot.progress * (3 - 2 * foot.progress);
    const float lift = std::min(engine::Length(goal - foot.position) * LiftShare, MaxLift) *
                       std::sin(foot.progress * engine::Pi);
    Vector3 position = engine::Lerp(foot.position, goal, share);
    position.y = engine::Lerp(foot.position.y, place.y, share) + lift;
    transform.SetPosition(position);
    transform.SetLocalRotation(transform.LocalRotation() *
                               engine::Quaternion::AngleAxis(lift * DegreesPerLift, {1, 0, 0}));
    if (foot.progress >= 1) foot.Begin(takesSteps ? State::Standing : State::Animated, position);
}

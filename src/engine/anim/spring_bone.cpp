/*
 * Gives the far end of each bone inertia, then turns the bone to point there. Build() makes one
 * joint for each bone with a child, and OnLateFrame() mixes momentum, gravity and the pull back to
 * the animated pose, before PushOut() handles the colliders. Parents go first, so a joint starts
 * from where the bones above it have already turned.
 */
#include "engine/anim/spring_bone.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

namespace engine {

COMPONENT(SpringBoneCollider);
COMPONENT(SpringBone);

void SpringBone::Build() {
    joints_.clear();
    builtRoot_ = rootBone;
    if (!rootBone) return;
    rootBone->Visit([this](SceneObject& bone) {
        // If a bone has several children, it points to the first one.
        if (bone.ChildCount() > 0) {
            const Vector3 end = bone.Child(0).Transform().Position();
            joints_.push_back({CorrectedBone(&bone), &bone.Child(0), end, end});
        }
        return true;
    });
}

void SpringBone::OnLateFrame() {
    if (builtRoot_ != rootBone) Build();
    const float seconds = Clock::DeltaTime();
    if (seconds <= 0) return;
    const float steps = seconds * 60;
    // The powers allow for the frame rate: with damping 0.1, a frame of 1/30 second has 2 steps
    // and keeps 0.9 * 0.9 = 0.81 of the movement.
    const float kept = std::pow(1 - Clamp01(damping), steps);
    const float back = 1 - std::pow(1 - Clamp01(elasticity), steps);
    for (Joint& joint : joints_) {
        if (!joint.above || !joint.end) continue;
        joint.above.Restore();
        const Vector3 start = joint.above.Transform().Position();
        const Vector3 rest = joint.end->Transform().Position();
        const Vector3 moved = joint.position + (joint.position - joint.previousPosition) * kept +
                              gravity * (seconds * seconds);
        const Vector3 next = PushOut(Lerp(moved, rest, back));
        joint.previousPosition = joint.position;
        // Puts the point back at the bone's own length from its start, because the bone is turned
        // and not stretched.
        joint.position = start + Normalized(next - start) * Length(rest - start);
        joint.above.TurnBy(TurnBetween(rest - start, joint.position - start));
    }
}

Vector3 SpringBone::PushOut(Vector3 point) const {
    for (const Ref<SpringBoneCollider>& collider : colliders) {
        if (!collider || !collider->IsLive()) continue;
        const Vector3 center = collider->Transform().ToWorld() * collider->center;
        const Vector3 away = point - center;
        const float distance = radius + collider->radius;
        // With radii of 0.02 and 0.1, a point closer than 0.12 to the center moves out to that
        // distance.
        if (Length(away) < distance) point = center + Normalized(away) * distance;
    }
    return point;
}

}  // namespace engine

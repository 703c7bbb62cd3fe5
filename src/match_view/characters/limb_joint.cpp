#include "match_view/characters/limb_joint.h"

#include "engine/scene/component_type.h"

using engine::Vector3;

COMPONENT(LimbJoint);

void LimbJoint::OnLateFrame() {
    const engine::SceneObject* parent = Object().Parent();
    if (!from || !to || !parent) return;
    const engine::Affine toParent = parent->Transform().ToWorld().Inverse();
    const Vector3 start = toParent * from->Transform().Position();
    const Vector3 end = toParent * to->Transform().Position();
    const Vector3 toEnd = end - start;
    const float length = engine::Length(toEnd);
    // If the hand or the foot is too far away, stretch both halves of the limb.
    const float reach = std::max(upper + lower, 1e-4f);
    const float stretch = std::max(1.0f, length / reach);
    const float a = upper * stretch, b = lower * stretch;
    const Vector3 direction = length > 1e-4f ? toEnd * (1 / length) : Vector3(0, -1, 0);
    const float along = length > 1e-4f ? (a * a - b * b + length * length) / (2 * length) : 0;
    const float out = std::sqrt(std::max(a * a - along * along, 0.0f));
    const Vector3 side = engine::Normalized(bend - direction * engine::Dot(bend, direction));
    const Vector3 joint = start + direction * along + side * out;
    Transform().SetLocalPosition(joint);
    if (onUpper) onUpper->Transform().SetLocalPosition(Lerp(start, joint, upperShare));
    if (onLower) onLower->Transform().SetLocalPosition(Lerp(joint, end, lowerShare));
}

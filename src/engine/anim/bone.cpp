/*
 * Turns bones away from their animated rotation and can undo it. In each frame, Restore() comes
 * first, then TurnBy(), and then Weaken() for a partial correction.
 */
#include "engine/anim/bone.h"

namespace engine {

Quaternion TurnBetween(Vector3 from, Vector3 to) {
    from = Normalized(from);
    to = Normalized(to);
    const float dot = Dot(from, to);
    if (dot < -0.9999f) {  // opposite directions: any perpendicular axis works
        const Vector3 across = Cross(from, std::abs(from.x) < 0.9f ? Vector3(1, 0) : Vector3(0, 1));
        return Quaternion::AngleAxis(180, Normalized(across));
    }
    const Vector3 axis = Cross(from, to);
    // This has the right direction but not the length 1, so Nlerp() with itself normalizes it.
    const Quaternion turn{axis.x, axis.y, axis.z, 1 + dot};
    return Nlerp(turn, turn, 0);
}

void CorrectedBone::Restore() {
    // A different rotation means that something else has moved the bone since, so it is kept.
    if (isCorrected_ && Transform().LocalRotation() == corrected_)
        Transform().SetLocalRotation(own_);
    own_ = Transform().LocalRotation();
    isCorrected_ = false;
}

void CorrectedBone::TurnBy(Quaternion turn) {
    Transform().SetRotation(turn * Transform().Rotation());
    corrected_ = Transform().LocalRotation();
    isCorrected_ = true;
}

void CorrectedBone::Weaken(float weight) {
    Transform().SetLocalRotation(Nlerp(own_, Transform().LocalRotation(), Clamp01(weight)));
    corrected_ = Transform().LocalRotation();
    isCorrected_ = true;
}

}  // namespace engine

// Corrects the rotation of bones after the animation has moved them. Rigs and spring bones use
// this.
#pragma once

#include "engine/scene/scene_object.h"

namespace engine {

// Returns the shortest rotation from one direction to the other.
Quaternion TurnBetween(Vector3 from, Vector3 to);

// A bone that is corrected in each frame. It keeps the rotation from the animation, so that
// corrections do not add up if the animation does not move the bone.
class CorrectedBone {
  public:
    CorrectedBone() = default;
    explicit CorrectedBone(const Ref<SceneObject>& bone) : bone_(bone) {}

    explicit operator bool() const { return !!bone_; }
    engine::Transform& Transform() const { return bone_->Transform(); }
    // Removes the last correction. Call this before each new one.
    void Restore();
    // Rotates the bone, in world coordinates.
    void TurnBy(Quaternion turn);
    // Applies only this share of the correction, from 0 to 1.
    void Weaken(float weight);

  private:
    Ref<SceneObject> bone_;
    Quaternion own_, corrected_;
    bool isCorrected_ = false;
};

}  // namespace engine

// What rigs and spring bones share: they correct bones after the animation has moved them.
#pragma once

#include "engine/scene/scene_object.h"

namespace engine {

// The shortest turn that makes the one direction the other.
Quaternion TurnBetween(Vector3 from, Vector3 to);

// A bone that is corrected in every frame. Its own turn is the one that the animation gave it, also
// when that has not moved it since the last correction.
class CorrectedBone {
  public:
    CorrectedBone() = default;
    explicit CorrectedBone(const Ref<SceneObject>& bone) : bone_(bone) {}

    explicit operator bool() const { return !!bone_; }
    engine::Transform& Transform() const { return bone_->Transform(); }
    // Takes the last correction back.
    void Restore();
    // Turns it by this in the world.
    void TurnBy(Quaternion turn);
    // Keeps only a part of the correction.
    void Weaken(float weight);

  private:
    Ref<SceneObject> bone_;
    Quaternion own_, corrected_;
    bool isCorrected_ = false;
};

}  // namespace engine

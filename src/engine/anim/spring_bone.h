// Bones that swing when the body moves, as in hair, ribbons and skirts.
#pragma once

#include "engine/anim/bone.h"

namespace engine {

// A ball that spring bones stay outside of.
class SpringBoneCollider : public Component {
  public:
    Vector3 center;
    float radius = 0.1f;

    BOOST_DESCRIBE_CLASS(SpringBoneCollider, (Component), (center, radius), (), ())
};

class SpringBone : public Component {
  public:
    Ref<SceneObject> rootBone;  // stays in place, while the bones below it swing
    float damping = 0.1f;       // share of the speed that is lost in 1/60 second
    float elasticity = 0.1f;    // 0: never springs back; 1: is back within 1/60 second
    Vector3 gravity;            // units per second squared
    float radius = 0.02f;
    std::vector<Ref<SpringBoneCollider>> colliders;

    void OnEnabled() override { builtRoot_ = {}; }
    void OnLateFrame() override;
    static constexpr int FrameOrder = 100;  // runs after everything else that moves bones

    BOOST_DESCRIBE_CLASS(SpringBone, (Component),
                         (rootBone, damping, elasticity, gravity, radius, colliders), (), ())

  private:
    struct Joint {
        CorrectedBone above;
        Ref<SceneObject> end;
        Vector3 position, previousPosition;
    };

    void Build();
    Vector3 PushOut(Vector3 point) const;

    std::vector<Joint> joints_;  // parents first
    Ref<SceneObject> builtRoot_;
};

}  // namespace engine

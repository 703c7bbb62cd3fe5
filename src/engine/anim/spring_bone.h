// Bones that swing behind the movements of the body: hair, ribbons, the hem of a skirt.
#pragma once

#include "engine/anim/bone.h"

namespace engine {

// A ball that spring bones do not enter.
class SpringBoneCollider : public Component {
  public:
    Vector3 center;
    float radius = 0.1f;

    BOOST_DESCRIBE_CLASS(SpringBoneCollider, (Component), (center, radius), (), ())
};

class SpringBone : public Component {
  public:
    Ref<SceneObject> rootBone;  // itself stays, what is below it swings
    float damping = 0.1f;       // the part of its speed that a bone loses in a 60th of a second
    float elasticity = 0.1f;    // the part of the way back that it makes in that time
    Vector3 gravity;            // units per second, each second
    float radius = 0.02f;
    std::vector<Ref<SpringBoneCollider>> colliders;

    void OnEnabled() override { builtFor_ = {}; }
    void OnLateFrame() override;
    static constexpr int FrameOrder = 100;  // when everything else stands where it belongs

    BOOST_DESCRIBE_CLASS(SpringBone, (Component),
                         (rootBone, damping, elasticity, gravity, radius, colliders), (), ())

  private:
    struct Joint {
        CorrectedBone above;
        Ref<SceneObject> end;
        Vector3 position, before;
    };

    void Build();
    Vector3 PushOut(Vector3 point) const;

    std::vector<Joint> joints_;  // those above first
    Ref<SceneObject> builtFor_;
};

}  // namespace engine

// Moves a hand to a target and gives it the target's rotation. LimbJoint then places the elbow.
#pragma once

#include "engine/anim/rig.h"

class LimbReach : public engine::RigConstraint {
  public:
    engine::Ref<engine::SceneObject> tip, target;

    void Rebuild() override {}
    void Solve() override;

    BOOST_DESCRIBE_CLASS(LimbReach, (engine::RigConstraint), (tip, target), (), ())
};

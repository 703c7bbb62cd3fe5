// Brings a hand to a target and turns it like that one. The joint of the limb follows by itself
// (LimbJoint).
#pragma once

#include "engine/anim/rig.h"

class LimbReach : public engine::RigConstraint {
  public:
    engine::Ref<engine::SceneObject> tip, target;

    void Rebuild() override {}
    void Solve() override;

    BOOST_DESCRIBE_CLASS(LimbReach, (engine::RigConstraint), (tip, target), (), ())
};

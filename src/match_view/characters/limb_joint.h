// An elbow or a knee, in the space of its parent: it stands where both halves of its limb keep
// their length, so that clips only have to move hands and feet.
#pragma once

#include "engine/scene/scene_object.h"

class LimbJoint : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> from, to;  // shoulder and hand, hip and foot
    float upper = 0.3f, lower = 0.3f;
    engine::Vector3 bend{0, 0, 1};  // where it points
    // Its neighbours that lie on the limb, such as where a sleeve ends: that share of the way to
    // the joint, and from there on.
    engine::Ref<engine::SceneObject> onUpper, onLower;
    float upperShare = 0.5f, lowerShare = 0.5f;

    void OnLateFrame() override;
    static constexpr int FrameOrder = 0;  // behind the animator

    BOOST_DESCRIBE_CLASS(LimbJoint, (engine::Component),
                         (from, to, upper, lower, bend, onUpper, onLower, upperShare, lowerShare),
                         (), ())
};

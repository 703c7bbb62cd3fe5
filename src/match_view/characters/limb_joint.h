// An elbow or a knee. In each frame, the joint is placed so that both halves of the limb keep their
// length. Animation clips therefore only have to move hands and feet.
#pragma once

#include "engine/scene/scene_object.h"

class LimbJoint : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> from, to;  // shoulder and hand, or hip and foot
    float upper = 0.3f, lower = 0.3f;
    // The direction in which the joint bends, relative to its parent.
    engine::Vector3 bend{0, 0, 1};
    // Optional nodes that this component places on the upper and on the lower half of the limb,
    // such as the end of a sleeve. upperShare and lowerShare are their positions: 0 is the start of
    // the half, 1 is its end.
    engine::Ref<engine::SceneObject> onUpper, onLower;
    float upperShare = 0.5f, lowerShare = 0.5f;

    void OnLateFrame() override;
    static constexpr int FrameOrder = 0;  // updated after the animator

    BOOST_DESCRIBE_CLASS(LimbJoint, (engine::Component),
                         (from, to, upper, lower, bend, onUpper, onLower, upperShare, lowerShare),
                         (), ())
};

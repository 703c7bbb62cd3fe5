// The inverse kinematics of an arm: moves the hand to a target and gives it the target's rotation.
// LimbJoint then places the elbow.
#include "engine/anim/rig.h"
#include "engine/scene/component_type.h"

class LimbReach : public engine::RigConstraint {
  public:
    engine::Ref<engine::SceneObject> tip, target;

    void Rebuild() override {}
    void Solve() override;

    BOOST_DESCRIBE_CLASS(LimbReach, (engine::RigConstraint), (tip, target), (), ())
};
COMPONENT(LimbReach);

// Moves the hand without storing its old position, because the animation places the hands again in
// each frame.
void LimbReach::Solve() {
    if (!tip || !target || weight <= 0) return;
    engine::Transform& hand = tip->Transform();
    const engine::Transform& goal = target->Transform();
    const float share = engine::Clamp01(weight);
    const engine::Quaternion turn = Nlerp(hand.Rotation(), goal.Rotation(), share);
    hand.SetPosition(engine::Lerp(hand.Position(), goal.Position(), share));
    hand.SetRotation(turn);
}

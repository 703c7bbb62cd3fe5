// Lets the rackets of small and tall characters meet the shuttle: during a hit, the hand is where
// the animation places it for a character of average height.
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

using engine::Vector3;

class RacketHand : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> root;  // its scale is the character's height
    engine::Ref<engine::SceneObject> hand;
    // 1: the hand is at the average height; 0: at the character's own. The animations of hits
    // change it.
    float meetsShuttle = 0;

    void OnLateFrame() override;
    static constexpr int FrameOrder = -95;  // updated after the animator and before RigBuilder

    BOOST_DESCRIBE_CLASS(RacketHand, (engine::Component), (root, hand, meetsShuttle), (), ())

  private:
    Vector3 placed_;  // where this component has left the hand, relative to the body
};
COMPONENT(RacketHand);

void RacketHand::OnLateFrame() {
    engine::Transform& moved = hand->Transform();
    // Does nothing while no animation plays, or while the character is hidden by a scale of 0.
    if (moved.LocalPosition() == placed_ || Transform().LocalScale() == Vector3()) return;
    const Vector3 own = moved.Position();
    const Vector3 average = Transform().ToWorld() * (root->Transform().ToWorld().Inverse() * own);
    moved.SetPosition(engine::Lerp(own, average, meetsShuttle));
    placed_ = moved.LocalPosition();
}

// Keeps the hand with the racket where the animation places it for a character of average height.
// So the rackets of small and tall characters also meet the shuttle.
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

using engine::Vector3;

class RacketHand : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> root;  // its scale is the character's height
    engine::Ref<engine::SceneObject> hand;

    void OnLateFrame() override;
    static constexpr int FrameOrder = -95;  // updated after the animator and before RigBuilder

    BOOST_DESCRIBE_CLASS(RacketHand, (engine::Component), (root, hand), (), ())

  private:
    Vector3 placed_;  // where this component has left the hand, relative to the body
};
COMPONENT(RacketHand);

void RacketHand::OnLateFrame() {
    engine::Transform& moved = hand->Transform();
    // Does nothing while no animation plays, or while the character is hidden by a scale of 0.
    if (moved.LocalPosition() == placed_ || Transform().LocalScale() == Vector3()) return;
    moved.SetPosition(Transform().ToWorld() *
                      (root->Transform().ToWorld().Inverse() * moved.Position()));
    placed_ = moved.LocalPosition();
}

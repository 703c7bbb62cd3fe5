// An elbow or a knee. In each frame, the joint is placed so that both halves of the limb keep their
// length. Animation clips therefore only have to move hands and feet.
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

using engine::Vector3;

class LimbJoint : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> from, to;  // shoulder and hand, or hip and foot
    float upper = 0.3f, lower = 0.3f;
    // The direction in which the joint bends if `from` looks forward and the limb points in the
    // direction `rest`. If `from` turns round, so do both directions.
    Vector3 bend{0, 0, 1}, rest{0, -1, 0};
    // Optional nodes that this component places on the upper and on the lower half of the limb,
    // such as the end of a sleeve. upperShare and lowerShare are their positions: 0 is the start of
    // the half, 1 is its end. Like the joint, they turn with `from`, so that the nodes below them
    // stay on the same side of the limb.
    engine::Ref<engine::SceneObject> onUpper, onLower;
    float upperShare = 0.5f, lowerShare = 0.5f;
    // Optional node that this component places at the start of the limb, such as a shoulder. When
    // the limb points upwards, the node is `lift` metres above `from`.
    engine::Ref<engine::SceneObject> onStart;
    float lift = 0;

    void OnLateFrame() override;
    static constexpr int FrameOrder = 0;  // updated after the animator

    BOOST_DESCRIBE_CLASS(LimbJoint, (engine::Component),
                         (from, to, upper, lower, bend, rest, onUpper, onLower, upperShare,
                          lowerShare, onStart, lift),
                         (), ())
};
COMPONENT(LimbJoint);

namespace {

// Returns the vector after the smallest rotation that turns the direction `from` into `to`.
Vector3 TurnAlong(Vector3 vector, Vector3 from, Vector3 to) {
    const Vector3 between = from + to;
    const float share = engine::Dot(vector, between) / std::max(1 + engine::Dot(from, to), 1e-3f);
    return vector - between * share + to * (2 * engine::Dot(vector, from));
}

}  // namespace

void LimbJoint::OnLateFrame() {
    const engine::SceneObject* parent = Object().Parent();
    if (!from || !to || !parent) return;
    const engine::Affine toParent = parent->Transform().ToWorld().Inverse();
    Vector3 start = toParent * from->Transform().Position();
    const Vector3 end = toParent * to->Transform().Position();
    if (onStart) start.y += lift * (1 + engine::Normalized(end - start).y) / 2;
    const Vector3 toEnd = end - start;
    const float length = engine::Length(toEnd);
    // If the hand or the foot is too far away, stretch both halves of the limb.
    const float reach = std::max(upper + lower, 1e-4f);
    const float stretch = std::max(1.0f, length / reach);
    const float a = upper * stretch, b = lower * stretch;
    const Vector3 direction = length > 1e-4f ? toEnd * (1 / length) : Vector3(0, -1, 0);
    const float along = length > 1e-4f ? (a * a - b * b + length * length) / (2 * length) : 0;
    const float out = std::sqrt(std::max(a * a - along * along, 0.0f));
    const Vector3 front = toParent.Direction(from->Transform().Forward());
    const auto turn = engine::Quaternion::Look({front.x, 0, front.z});
    // When the limb turns away from `rest`, the joint turns half as far. Otherwise, it would jump
    // to the other side when the limb passes the direction `bend`.
    const Vector3 outwards = turn * bend;
    const Vector3 halfway = outwards + TurnAlong(outwards, turn * rest, direction);
    const Vector3 side = engine::Normalized(halfway - direction * engine::Dot(halfway, direction));
    const Vector3 joint = start + direction * along + side * out;
    const auto place = [&](engine::SceneObject& node, Vector3 position) {
        node.Transform().SetLocalPosition(position);
        node.Transform().SetLocalRotation(turn);
    };
    place(Object(), joint);
    if (onStart) place(*onStart, start);
    if (onUpper) place(*onUpper, Lerp(start, joint, upperShare));
    if (onLower) place(*onLower, Lerp(joint, end, lowerShare));
}

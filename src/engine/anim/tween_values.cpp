/*
 * Builds tweens of a transform's position, scale and angles by passing a getter and setter pair
 * through one helper to TweenValue(), and makes a delayed call from a sequence that holds only an
 * interval.
 */
#include "engine/anim/tween_values.h"

namespace engine {
namespace {

ValueTween<Vector3> Place(const TweenNode& node, Vector3 (Transform::*get)() const,
                          void (Transform::*set)(Vector3), Vector3 to, float seconds) {
    // This is null for a null node. The owner is then null too, so the tween is created as ended
    // and From() skips the setter.
    Transform* const transform = node.transform;
    return TweenValue<Vector3>(
        node.owner, [transform, get] { return (transform->*get)(); },
        [transform, set](Vector3 value) { (transform->*set)(value); }, to, seconds);
}

}  // namespace

ValueTween<Vector3> TweenPosition(const TweenNode& node, Vector3 to, float seconds) {
    return Place(node, &Transform::Position, &Transform::SetPosition, to, seconds);
}

ValueTween<Vector3> TweenScale(const TweenNode& node, Vector3 to, float seconds) {
    return Place(node, &Transform::LocalScale, &Transform::SetLocalScale, to, seconds);
}

ValueTween<Vector3> TweenScale(const TweenNode& node, float to, float seconds) {
    // An uneven scale also ends even: 2 gives the target (2, 2, 2).
    return TweenScale(node, Vector3(to, to, to), seconds);
}

ValueTween<Vector3> TweenEuler(const TweenNode& node, Vector3 to, float seconds) {
    return Place(node, &Transform::LocalEuler, &Transform::SetLocalEuler, to, seconds);
}

Tween CallAfter(const Ref<Owner>& owner, float seconds, std::function<void()> callback) {
    return Sequence(owner).Interval(seconds).OnComplete(std::move(callback));
}

}  // namespace engine

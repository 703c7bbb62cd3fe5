/*
 * Gives graphics a rectangle, registers them with their node while they are enabled, and hashes
 * their described fields.
 */
#include "engine/ui/graphic.h"

#include "engine/scene/component_type.h"
#include "engine/ui/fingerprint.h"

namespace engine {

Rectangle& Graphic::Rectangle() const {
    engine::Rectangle* rectangle = engine::Rectangle::Of(Object());
    return rectangle ? *rectangle : Object().AddComponent<engine::Rectangle>();
}

std::uint64_t Graphic::Hash() const {
    return Fingerprint::Of(*this);
}

void Graphic::OnCreated() {
    // Called for its side effect: it adds the rectangle if the node has none yet.
    Rectangle();
}
void Graphic::OnEnabled() {
    JoinNode(*this, &NodeParts::graphic);
    isDrawn_ = false;
}
void Graphic::OnDisabled() {
    LeaveNode(*this, &NodeParts::graphic);
}

COMPONENT(HitTarget);

}  // namespace engine

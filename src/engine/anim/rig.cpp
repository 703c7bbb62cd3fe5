/*
 * Collects the constraints below an object and, after the animation of each frame, turns their
 * bones in the order of that list.
 */
#include "engine/anim/rig.h"

#include "engine/scene/component_type.h"

namespace engine {

COMPONENT(MultiAimConstraint);
COMPONENT(RigBuilder);

void MultiAimConstraint::Solve() {
    if (!corrected_) return;
    corrected_.Restore();
    const engine::Transform& transform = corrected_.Transform();
    Vector3 direction;
    // Directions are normalized, so the pull of a source depends on its weight and not on its
    // distance.
    for (std::size_t i = 0; i < std::min(sources.size(), MaxSources); ++i)
        if (const WeightedSource& source = sources[i]; source.transform)
            direction = direction + Normalized(source.transform->Transform().Position() -
                                               transform.Position()) *
                                        source.weight;
    // Sources that are missing or cancel each other out leave no direction to turn to.
    if (weight <= 0 || Length(direction) < 1e-6f) return;
    corrected_.TurnBy(TurnBetween(transform.Rotation() * aimAxis, direction));
    corrected_.Weaken(weight);
}

void RigBuilder::Build() {
    constraints_.clear();
    for (RigConstraint* constraint : Object().GetAllInChildren<RigConstraint>(true)) {
        constraint->Rebuild();
        constraints_.push_back(constraint);
    }
}

void RigBuilder::OnLateFrame() {
    for (const Ref<RigConstraint>& constraint : constraints_)
        if (constraint && constraint->IsLive()) constraint->Solve();
}

}  // namespace engine

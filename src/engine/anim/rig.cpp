#include "engine/anim/rig.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"

namespace engine {

COMPONENT(MultiAimConstraint);
COMPONENT(ChainIKConstraint);
COMPONENT(RigBuilder);

void MultiAimConstraint::Solve() {
    if (!corrected_) return;
    corrected_.Restore();
    const engine::Transform& transform = corrected_.Transform();
    Vector3 direction;
    for (std::size_t i = 0; i < std::min(sources.size(), MaxSources); ++i)
        if (const WeightedSource& source = sources[i]; source.transform)
            direction = direction + Normalized(source.transform->Transform().Position() -
                                               transform.Position()) *
                                        source.weight;
    if (weight <= 0 || Length(direction) < 1e-6f) return;
    corrected_.TurnBy(TurnBetween(transform.Rotation() * aimAxis, direction));
    corrected_.Weaken(weight);
}

void ChainIKConstraint::Rebuild() {
    chain_.clear();
    for (SceneObject* bone = tip.Get(); bone; bone = bone->Parent()) {
        chain_.emplace_back(bone);
        if (bone == root.Get()) return;
    }
    if (tip) Log::Warning("Rig", "{}: the tip is not below the root", Object().Name());
    chain_.clear();
}

void ChainIKConstraint::Solve() {
    for (const CorrectedBone& bone : chain_)
        if (!bone) return;
    for (CorrectedBone& bone : chain_) bone.Restore();
    if (chain_.size() < 2 || !target || weight <= 0) return;
    constexpr int MaxRounds = 15;
    constexpr float CloseEnough = 1e-3f;
    const Vector3 goal = target->Transform().Position();
    engine::Transform& end = chain_[0].Transform();
    for (int round = 0; round < MaxRounds && Length(goal - end.Position()) > CloseEnough; ++round)
        for (std::size_t i = 1; i < chain_.size(); ++i) {
            const Vector3 joint = chain_[i].Transform().Position();
            chain_[i].TurnBy(TurnBetween(end.Position() - joint, goal - joint));
        }
    chain_[0].TurnBy(target->Transform().Rotation() * end.Rotation().Inverse());
    for (CorrectedBone& bone : chain_) bone.Weaken(weight);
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

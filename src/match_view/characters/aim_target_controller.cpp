/*
 * Controls how strongly a character's aim constraint turns towards each of several targets.
 * ApplyTargets() rebuilds the constraint's sources from `targets`; SwitchToPreset() records start
 * and end weights, and OnFrame() blends between them. Both rely on source i belonging to
 * targets[i].
 */
#include "match_view/characters/aim_target_controller.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/ui/input.h"

using engine::Log;

COMPONENT(AimTargetController);

void AimTargetController::OnCreated() {
    aimConstraint_ = Object().Get<engine::MultiAimConstraint>();
    // A builder that is already set is kept; otherwise the nearest one among the parents is used.
    if (!rigBuilder) rigBuilder = Object().GetInParents<engine::RigBuilder>();
}

float AimTargetController::WeightOf(std::size_t source, int presetIndex) const {
    // A target without an entry for this preset counts fully, with weight 1. The index must not be
    // negative.
    const std::vector<WeightedPreset>& weights = targets[source].weights;
    return presetIndex < static_cast<int>(weights.size()) ? weights[presetIndex].weight : 1;
}

bool AimTargetController::PresetIndexIsValid(int presetIndex) const {
    // The first target decides how many presets there are.
    return presetIndex >= 0 && !targets.empty() &&
           presetIndex < static_cast<int>(targets[0].weights.size());
}

void AimTargetController::ApplyTargets() {
    if (!aimConstraint_) return;
    // Moves entries without an object to the end and keeps the order otherwise, so that the
    // indices of sources and targets match.
    std::ranges::stable_partition(targets, [](const Targets& entry) { return !!entry.target; });
    aimConstraint_->sources.clear();
    for (std::size_t i = 0; i < targets.size() && targets[i].target; ++i)
        aimConstraint_->sources.push_back({targets[i].target, WeightOf(i, currentPresetIndex)});
    if (rigBuilder) rigBuilder->Build();
}

void AimTargetController::OnFrame() {
    for (int key = 1; KeyboardTest && key <= 4; ++key)
        if (engine::Input::KeyWentDown(std::to_string(key))) {
            SwitchToPreset(key - 1);
            break;
        }
    if (!isTransitioning_ || !aimConstraint_) return;
    // Without a duration, the whole transition happens in one frame.
    transitionProgress_ +=
        transitionDuration > 0 ? engine::Clock::DeltaTime() / transitionDuration : 1;
    const float share = engine::Clamp01(transitionProgress_);
    // Starts and ends gently: a share of 0.25 gives about 0.16, and 0.5 stays 0.5.
    const float smooth = share * share * (3 - 2 * share);
    std::vector<engine::WeightedSource>& sources = aimConstraint_->sources;
    // ApplyTargets() may change the number of sources during a transition, hence the smaller of
    // the two sizes.
    for (std::size_t i = 0; i < std::min(sources.size(), fromWeights_.size()); ++i)
        sources[i].weight = engine::Lerp(fromWeights_[i], toWeights_[i], smooth);
    isTransitioning_ = transitionProgress_ < 1;
}

void AimTargetController::SwitchToPreset(int presetIndex) {
    if (!PresetIndexIsValid(presetIndex)) return;
    if (!aimConstraint_)
        return Log::Info("Character",
                         "{} has no MultiAimConstraint: its targets keep their weights",
                         Object().Name());
    fromWeights_.clear();
    toWeights_.clear();
    for (std::size_t i = 0; i < aimConstraint_->sources.size(); ++i) {
        // Starts from the weights of this moment, so a switch during a running transition does not
        // jump.
        fromWeights_.push_back(aimConstraint_->sources[i].weight);
        toWeights_.push_back(WeightOf(i, presetIndex));
    }
    transitionProgress_ = 0;
    isTransitioning_ = true;
    currentPresetIndex = presetIndex;
}

void AimTargetController::UpdateTargetTransform(int targetIndex,
                                                engine::SceneObject* newTransform) {
    if (targetIndex < 0 || targetIndex >= static_cast<int>(targets.size()))
        return Log::Error("Character", "Invalid target index!");
    // The index refers to the current order of `targets`, which ApplyTargets() may change. A null
    // object removes the target from the constraint.
    targets[targetIndex].target = newTransform;
    ApplyTargets();
}

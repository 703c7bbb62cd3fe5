// Aims a bone, such as the head, at several targets at once. A preset defines how strongly each
// target attracts the bone. SwitchToPreset() changes smoothly to the weights of another preset. The
// bone is turned by the MultiAimConstraint on the same node.
#pragma once

#include "engine/anim/rig.h"

struct WeightedPreset {
    std::string name = "New Preset";
    float weight = 1;
};
BOOST_DESCRIBE_STRUCT(WeightedPreset, (), (name, weight))

struct Targets {
    engine::Ref<engine::SceneObject> target;
    std::vector<WeightedPreset> weights;  // one weight for each preset
};
BOOST_DESCRIBE_STRUCT(Targets, (), (target, weights))

class AimTargetController : public engine::Component {
  public:
    engine::Ref<engine::RigBuilder> rigBuilder;  // null: uses the RigBuilder of a parent node
    std::vector<Targets> targets;                // targets whose node is null are moved to the end
    int currentPresetIndex = 0;
    float transitionDuration = 0.1f;  // seconds
    bool KeyboardTest = false;        // true: the keys 1 to 4 choose the preset

    // Passes all targets that exist, with their current weights, to the constraint.
    void ApplyTargets();
    void SwitchToPreset(int presetIndex);
    void UpdateTargetTransform(int targetIndex, engine::SceneObject* newTransform);

    void OnCreated() override;
    void OnFirstFrame() override { ApplyTargets(); }
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(AimTargetController, (engine::Component),
                         (rigBuilder, targets, currentPresetIndex, transitionDuration,
                          KeyboardTest),
                         (), ())

  private:
    bool PresetIndexIsValid(int presetIndex) const;
    float WeightOf(std::size_t source, int presetIndex) const;

    engine::Ref<engine::MultiAimConstraint> aimConstraint_;
    bool isTransitioning_ = false;
    float transitionProgress_ = 0;
    std::vector<float> fromWeights_, toWeights_;
};

// Tells the constraint on its object, which aims at several things at once, how much each of them
// counts. There are several such weightings, and it passes smoothly from one to the next.
#pragma once

#include "engine/anim/rig.h"

struct WeightedPreset {
    std::string name = "New Preset";
    float weight = 1;
};
BOOST_DESCRIBE_STRUCT(WeightedPreset, (), (name, weight))

struct Targets {
    engine::Ref<engine::SceneObject> target;
    std::vector<WeightedPreset> weights;  // one for each weighting
};
BOOST_DESCRIBE_STRUCT(Targets, (), (target, weights))

class AimTargetController : public engine::Component {
  public:
    engine::Ref<engine::RigBuilder> rigBuilder;  // none: the one above
    std::vector<Targets> targets;                // those that are there stand in front
    int currentPresetIndex = 0;
    float transitionDuration = 0.1f;  // seconds
    bool KeyboardTest = false;        // the keys 1 to 4 choose the weighting

    // Gives the constraint what is there, with its present weights.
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

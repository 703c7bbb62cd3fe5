// Constraints turn animated bones towards objects, so that a character looks at them.
#pragma once

#include "engine/anim/bone.h"

namespace engine {

class RigConstraint : public Component {
  public:
    float weight = 1;  // how much of the correction is applied, from 0 to 1

    // Looks up the bones again. Called by RigBuilder::Build().
    virtual void Rebuild() = 0;
    // Corrects the bones. Called in each frame, after the animation.
    virtual void Solve() = 0;

    BOOST_DESCRIBE_CLASS(RigConstraint, (Component), (weight), (), ())
};

struct WeightedSource {
    Ref<SceneObject> transform;
    float weight = 1;
};
BOOST_DESCRIBE_STRUCT(WeightedSource, (), (transform, weight))

// Turns a bone towards the weighted average direction of its sources.
class MultiAimConstraint : public RigConstraint {
  public:
    static constexpr std::size_t MaxSources = 8;

    Ref<SceneObject> bone;
    Vector3 aimAxis{0, 0, 1};  // the axis of the bone that points to the sources
    std::vector<WeightedSource> sources;

    void Rebuild() override { corrected_ = CorrectedBone(bone); }
    void Solve() override;

    BOOST_DESCRIBE_CLASS(MultiAimConstraint, (RigConstraint), (bone, aimAxis, sources), (), ())

  private:
    CorrectedBone corrected_;
};

// Applies the constraints on its object and on all objects below it, parents first. This happens in
// each frame, after the animation. Call Build() after changing bones or constraints.
class RigBuilder : public Component {
  public:
    void Build();

    void OnEnabled() override { Build(); }
    void OnLateFrame() override;
    static constexpr int FrameOrder = -90;  // runs after the animators

    BOOST_DESCRIBE_CLASS(RigBuilder, (Component), (Build), (), ())

  private:
    std::vector<Ref<RigConstraint>> constraints_;
};

}  // namespace engine

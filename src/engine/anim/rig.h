// Bends animated bones towards things in the world: heads that look, hands that reach.
#pragma once

#include "engine/anim/bone.h"

namespace engine {

class RigConstraint : public Component {
  public:
    float weight = 1;  // how much of it is seen

    // Finds its bones anew.
    virtual void Rebuild() = 0;
    virtual void Solve() = 0;

    BOOST_DESCRIBE_CLASS(RigConstraint, (Component), (weight), (), ())
};

struct WeightedSource {
    Ref<SceneObject> transform;
    float weight = 1;
};
BOOST_DESCRIBE_STRUCT(WeightedSource, (), (transform, weight))

// Turns a bone so that it points to its sources, to the middle of them by weight.
class MultiAimConstraint : public RigConstraint {
  public:
    static constexpr std::size_t MaxSources = 8;

    Ref<SceneObject> bone;
    Vector3 aimAxis{0, 0, 1};  // what of the bone points there
    std::vector<WeightedSource> sources;

    void Rebuild() override { corrected_ = CorrectedBone(bone); }
    void Solve() override;

    BOOST_DESCRIBE_CLASS(MultiAimConstraint, (RigConstraint), (bone, aimAxis, sources), (), ())

  private:
    CorrectedBone corrected_;
};

// Bends the bones from the root to the tip until the tip reaches the target and is turned like it.
class ChainIKConstraint : public RigConstraint {
  public:
    Ref<SceneObject> root, tip, target;

    void Rebuild() override;
    void Solve() override;

    BOOST_DESCRIBE_CLASS(ChainIKConstraint, (RigConstraint), (root, tip, target), (), ())

  private:
    std::vector<CorrectedBone> chain_;  // from the tip up
};

// Solves the constraints on its object and below, from top to bottom, once the animation has moved
// the bones. Who changes bones or constraints builds it anew.
class RigBuilder : public Component {
  public:
    void Build();

    void OnEnabled() override { Build(); }
    void OnLateFrame() override;
    static constexpr int FrameOrder = -90;  // behind the animators

    BOOST_DESCRIBE_CLASS(RigBuilder, (Component), (Build), (), ())

  private:
    std::vector<Ref<RigConstraint>> constraints_;
};

}  // namespace engine

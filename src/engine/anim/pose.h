// How clips move the tree below an object: in each frame they are added with their weights, then
// the mixture is shown. What no clip moves any more returns to where it was before.
#pragma once

#include "engine/anim/animated_value.h"
#include "engine/anim/animation_clip.h"

namespace engine {

class Pose {
  public:
    explicit Pose(SceneObject& root) : root_(root) {}

    void Add(const AssetRef<AnimationClip>& clip, double time, float weight);
    void Add(const PlayingClip& playing, float weight) { Add(playing.clip, playing.time, weight); }
    // Without clips: everything back to where it was before.
    void Show();

  private:
    struct Slot {
        std::string name;
        AnimatedValue value;
        Numbers before{};
        Numbers sum{};
        float weight = 0;
        bool moved = false;

        void Add(Numbers numbers, float share);
        Numbers Evaluate(const std::vector<Curve>& curves, float time) const;
        void Write();
    };

    // Which slots the tracks of a clip move; -1 for what is not there.
    struct Binding {
        AssetRef<AnimationClip> clip;
        std::vector<int> slots;
    };

    const Binding& Bind(const AssetRef<AnimationClip>& clip);
    int FindSlot(const AnimationClip::Track& track);

    SceneObject& root_;
    std::vector<Slot> slots_;
    std::vector<Binding> bindings_;
};

}  // namespace engine

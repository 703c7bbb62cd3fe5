// Mixes clips and applies the result to the tree below an object. In each frame, call Add() for
// each clip with its weight, then Show(). Properties that are no longer animated return to their
// original values.
#pragma once

#include "engine/anim/animated_value.h"
#include "engine/anim/animation_clip.h"

namespace engine {

class Pose {
  public:
    explicit Pose(SceneObject& root) : root_(root) {}

    void Add(const AssetRef<AnimationClip>& clip, double time, float weight);
    void Add(const PlayingClip& playing, float weight) { Add(playing.clip, playing.time, weight); }
    // Applies the clips that were added since the last call. If there were none, restores all
    // original values.
    void Show();

  private:
    struct Slot {
        std::string name;
        AnimatedValue value;
        Numbers original{};
        Numbers sum{};
        float weight = 0;
        bool wasAnimated = false;

        void Add(Numbers numbers, float share);
        Numbers Evaluate(const std::vector<Curve>& curves, float time) const;
        void Write();
    };

    // For each track of a clip, the index in slots_ of the property that the track changes. -1 if
    // the property does not exist.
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

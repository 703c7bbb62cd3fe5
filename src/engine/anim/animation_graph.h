// Clips that code plays and mixes itself, on an animator whose controller rests meanwhile.
//
//   graph.SetOutput(animator);
//   Ref<GraphClip> run = graph.Add(runClip);
//   run->weight = 1;
//   graph.Play();
#pragma once

#include "engine/anim/animator.h"

namespace engine {

// Its time, speed and end are those of a playing clip; a Ref to it is empty once it is removed.
class GraphClip final : public Owner, public PlayingClip {
  public:
    using PlayingClip::PlayingClip;

    float weight = 0;
};

class AnimationGraph final : public Owner {
  public:
    explicit AnimationGraph(std::string name = {}) : name(std::move(name)) {}

    void SetOutput(Animator& animator) { animator.graph_ = this; }
    // Time stands still until it plays.
    void Play() { playing_ = true; }
    void Stop() { playing_ = false; }

    Ref<GraphClip> Add(AssetRef<AnimationClip> clip, float weight = 0);
    void Remove(const Ref<GraphClip>& clip);

    std::string name;

  private:
    friend class Animator;

    void Show(Pose& pose, double seconds, std::vector<AnimationClip::Event>& due);

    std::vector<std::unique_ptr<GraphClip>> clips_;
    bool playing_ = false;
};

}  // namespace engine

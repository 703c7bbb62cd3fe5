// Lets code play and mix animation clips, instead of the states of an animator's controller.
//
//   graph.SetOutput(animator);
//   Ref<GraphClip> run = graph.Add(runClip);
//   run->weight = 1;
//   graph.Play();
#pragma once

#include "engine/anim/animator.h"

namespace engine {

// A clip in a graph. A Ref to it becomes empty when the clip is removed.
class GraphClip final : public Owner, public PlayingClip {
  public:
    using PlayingClip::PlayingClip;

    float weight = 0;
};

class AnimationGraph final : public Owner {
  public:
    explicit AnimationGraph(std::string name = {}) : name(std::move(name)) {}

    void SetOutput(Animator& animator) { animator.graph_ = this; }
    // Starts the graph. While a graph is stopped, its clips keep their time and have no effect.
    void Play() { isPlaying_ = true; }
    void Stop() { isPlaying_ = false; }

    Ref<GraphClip> Add(AssetRef<AnimationClip> clip, float weight = 0);
    void Remove(const Ref<GraphClip>& clip);

    std::string name;

  private:
    friend class Animator;

    void Show(Pose& pose, double seconds, std::vector<AnimationClip::Event>& due);

    std::vector<std::unique_ptr<GraphClip>> clips_;
    bool isPlaying_ = false;
};

}  // namespace engine

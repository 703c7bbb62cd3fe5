/*
 * Mixes weighted clips into one pose: Show() advances each clip, adds its values by weight and
 * collects the due events for the animator to call.
 */
#include "engine/anim/animation_graph.h"

namespace engine {

Ref<GraphClip> AnimationGraph::Add(AssetRef<AnimationClip> clip, float weight) {
    clips_.push_back(std::make_unique<GraphClip>(std::move(clip)));
    clips_.back()->weight = weight;
    return clips_.back().get();
}

void AnimationGraph::Remove(const Ref<GraphClip>& clip) {
    // The graph owns its clips, so erasing one destroys it. An empty reference matches none and
    // changes nothing.
    std::erase_if(clips_, [&](const auto& other) { return other.get() == clip.Get(); });
}

void AnimationGraph::Show(Pose& pose, double seconds, std::vector<AnimationClip::Event>& due) {
    if (!isPlaying_) return;
    for (auto& clip : clips_) {
        // Clips with a weight of 0 advance too, but their events are not called.
        std::vector<AnimationClip::Event> silent;
        clip->Advance(seconds, clip->weight > 0 ? due : silent);
        pose.Add(*clip, clip->weight);
    }
}

}  // namespace engine

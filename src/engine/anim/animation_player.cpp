/*
 * Advances the playing clip, writes its values to the object and then calls the events that became
 * due.
 */
#include "engine/anim/animation_player.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

namespace engine {

COMPONENT(AnimationPlayer);

void AnimationPlayer::PlayClip(const std::string& name) {
    if (clip && clip->name == name) return Play();
    for (const AssetRef<AnimationClip>& other : others)
        if (other && other->name == name) return Start(other);
    Log::Warning("Animation", "{} has no clip \"{}\" to play", Object().Name(), name);
}

void AnimationPlayer::OnLateFrame() {
    if (!pose_) pose_.emplace(Object());
    std::vector<AnimationClip::Event> due;
    playing_.Advance(Clock::DeltaTime(), due);
    pose_->Add(playing_, 1);
    // The pose is shown even if no clip plays, which is how the original values return after
    // Stop().
    pose_->Show();
    CallEvents(Object(), due);
}

}  // namespace engine

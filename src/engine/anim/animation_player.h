// Plays one animation clip at a time. Use an Animator for states and blends between clips.
#pragma once

#include "engine/anim/pose.h"

namespace engine {

class AnimationPlayer : public Component {
  public:
    AssetRef<AnimationClip> clip;  // the clip that Play() starts
    std::vector<AssetRef<AnimationClip>> others;
    bool playWhenEnabled = true;

    void Play() { Start(clip); }
    // Logs a warning if there is no clip with this name.
    void PlayClip(const std::string& name);
    void Stop() { playing_ = {}; }  // restores the original values of all properties
    // Returns whether a clip is playing. Returns false after the end of a clip that does not loop.
    bool IsPlaying() const { return playing_.clip && !playing_.done; }
    float Length() const { return clip ? clip->length : 0; }

    void OnEnabled() override {
        if (playWhenEnabled) Play();
    }
    void OnLateFrame() override;
    static constexpr int FrameOrder = -100;

    BOOST_DESCRIBE_CLASS(AnimationPlayer, (Component),
                         (clip, others, playWhenEnabled, Play, PlayClip, Stop), (), ())

  private:
    void Start(const AssetRef<AnimationClip>& next) { playing_ = PlayingClip(next); }

    PlayingClip playing_;
    std::optional<Pose> pose_;
};

}  // namespace engine

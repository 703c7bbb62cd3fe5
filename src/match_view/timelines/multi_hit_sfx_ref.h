// The noise of the audience during a long rally: it gets loud, stays loud, and ends with applause
// after the rally. The template contains the clips.
#pragma once

#include "engine/sound/audio_source.h"

enum class NoiseState { None, In, Loop, Out };

class MultiHitSfxRef : public engine::Component {
  public:
    engine::Ref<engine::AudioSource> source;
    engine::AssetRef<engine::AudioClip> inClip, loopClip, outClip;

    bool isPlayingNoise = false;  // set to false to end the noise with applause
    NoiseState State() const { return state_; }

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(MultiHitSfxRef, (engine::Component), (source, inClip, loopClip, outClip),
                         (), ())

  private:
    void Play(NoiseState state, const engine::AssetRef<engine::AudioClip>& clip);

    NoiseState state_ = NoiseState::None;
    double stateEndTime_ = 0;  // in real time, because sounds continue while the match is paused
};

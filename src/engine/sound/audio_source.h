// Plays sounds. They ignore the time scale of the game.
#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/audio_mixer.h"
#include "engine/sound/speakers.h"

namespace engine {

class AudioSource : public Component {
  public:
    AssetRef<AudioClip> clip;
    float volume = 1;
    bool loop = false;
    bool playOnAwake = true;  // plays each time the component is enabled
    AssetRef<AudioMixerGroup> outputGroup;

    // Plays the clip from the beginning. If `clip` or `loop` are changed later, the sound that is
    // already playing stays the same. Does nothing while the component is disabled.
    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);
    // Plays a sound without stopping the others. Its loudness, from 0 to 1, is multiplied by the
    // volume of this component.
    void PlayOnce(const AssetRef<AudioClip>& sound, float loudness = 1);
    // Also stops the sounds of PlayOnce().
    void Stop();
    // Returns whether Play() was called and the clip has not ended. This includes the delay.
    bool IsPlaying() const;

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override { Stop(); }

    BOOST_DESCRIBE_CLASS(AudioSource, (Component),
                         (clip, volume, loop, playOnAwake, outputGroup, Play, Stop), (), ())

  private:
    struct Sound {
        AssetRef<AudioClip> clip;
        float loudness = 1;
        bool loop = false;
        double startTime = 0;
        Voice voice;
        bool isStarted = false;

        bool HasEnded(double now) const;
    };

    void Start(Sound& sound, double now) const;
    float Loudness() const;

    Sound main_;
    std::vector<Sound> others_;
};

}  // namespace engine

// Plays sounds. They take the time of the world, not of the game: a slowed game does not slow them.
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
    bool playOnAwake = true;  // each time it is enabled
    AssetRef<AudioMixerGroup> outputGroup;

    // From the beginning, with the clip and loop of this moment. Nothing while it is disabled.
    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);
    // Beside what it plays already, and as often as one likes.
    void PlayOnce(const AssetRef<AudioClip>& sound, float loudness = 1);
    // These, too, fall silent.
    void Stop();
    // From the call of Play, delay included, to the end of the clip.
    bool IsPlaying() const;

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override { Stop(); }

    BOOST_DESCRIBE_CLASS(AudioSource, (Component), (clip, volume, loop, playOnAwake, Play, Stop),
                         (), ())

  private:
    struct Sound {
        AssetRef<AudioClip> clip;
        float loudness = 1;
        bool loop = false;
        double starts = 0;
        Voice voice;
        bool heard = false;

        bool Over(double now) const;
    };

    void Start(Sound& sound, double now) const;
    float Loudness() const;

    Sound main_;
    std::vector<Sound> others_;
};

}  // namespace engine

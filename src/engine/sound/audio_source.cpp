/*
 * Decides by the clock, not by the sound device, when a sound starts and ends, so IsPlaying() also
 * works in silence. Play() controls one main sound, while PlayOnce() adds others beside it.
 * OnLateFrame() removes the others that have ended, starts a delayed main sound and renews the
 * loudness.
 */
#include "engine/sound/audio_source.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

namespace engine {

COMPONENT(AudioSource);

bool AudioSource::Sound::HasEnded(double now) const {
    return !Exists(clip) || (!loop && now >= startTime + clip->length - Clock::Tolerance);
}

void AudioSource::Start(Sound& sound, double now) const {
    if (sound.isStarted || now < sound.startTime - Clock::Tolerance || !Exists(sound.clip)) return;
    sound.isStarted = true;
    sound.voice = Voice(*sound.clip, sound.loop, sound.loudness * Loudness());
}

float AudioSource::Loudness() const {
    return outputGroup ? volume * outputGroup->Loudness() : volume;
}

void AudioSource::PlayDelayed(float seconds) {
    // Stops the previous main sound even if the component is not live. The sounds of PlayOnce() go
    // on.
    main_.voice.Stop();
    main_ = {};
    if (!IsLive()) return;
    const double now = Clock::UnscaledTime();
    main_ = {.clip = clip, .loop = loop, .startTime = now + seconds};
    Start(main_, now);
}

void AudioSource::PlayOnce(const AssetRef<AudioClip>& sound, float loudness) {
    if (!IsLive() || !Exists(sound)) return;
    const double now = Clock::UnscaledTime();
    others_.push_back({.clip = sound, .loudness = loudness, .startTime = now});
    Start(others_.back(), now);
}

void AudioSource::Stop() {
    main_.voice.Stop();
    main_ = {};
    for (const Sound& other : others_) other.voice.Stop();
    others_.clear();
}

bool AudioSource::IsPlaying() const {
    return !main_.HasEnded(Clock::UnscaledTime());
}

void AudioSource::OnEnabled() {
    if (playOnAwake && clip) Play();
}

void AudioSource::OnLateFrame() {
    const double now = Clock::UnscaledTime();
    std::erase_if(others_, [now](const Sound& sound) { return sound.HasEnded(now); });
    // Plays again on the next sound device.
    if (main_.loop && main_.voice.IsCutOff()) main_.isStarted = false;
    Start(main_, now);
    const float loudness = Loudness();
    main_.voice.SetLoudness(loudness);
    // Without an output group, a sound of loudness 0.5 at volume 0.8 gets 0.4. Setting this in
    // each late frame lets changes of the volume or the mixer reach sounds that are already
    // playing.
    for (const Sound& other : others_) other.voice.SetLoudness(other.loudness * loudness);
}

}  // namespace engine

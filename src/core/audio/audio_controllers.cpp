/*
 * Plays sounds that end after a set time, sounds that the caller stops by handle, and background
 * music with an optional intro. The first two kinds borrow looping audio sources from
 * LoopingSources and give them back when a sound ends. The timed sounds and the change from intro
 * to loop depend on regular calls of OnUpdate().
 */
#include "core/audio/audio_controllers.h"

#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

using engine::AudioSource;

AudioSource& LoopingSources::Take(const AudioClipRef& clip, float volume,
                                  const AudioGroupRef& group) {
    if (idle_.empty()) {
        auto& source = object_->AddComponent<AudioSource>();
        source.loop = true;
        source.playOnAwake = false;
        idle_.push_back(&source);
    }
    AudioSource& source = *idle_.front();
    idle_.pop_front();
    source.outputGroup = group;
    source.SetEnabled(true);
    source.volume = volume;
    source.clip = clip;
    return source;
}

// Call this once for each Take(). A source returned twice would be in the queue twice and could be
// given to two sounds.
void LoopingSources::Return(AudioSource& source) {
    source.Stop();
    source.SetEnabled(false);
    idle_.push_back(&source);
}

void TimeAudioController::Play(const AudioClipRef& clip, float time, float volume,
                               const AudioGroupRef& group) {
    AudioSource& source = sources_.Take(clip, volume, group);
    source.Play();
    // The source loops, so the time alone decides the end: a clip of 1 second with time 3 is heard
    // about three times.
    active_.push_back({&source, engine::Clock::Time() + time});
}

void TimeAudioController::OnUpdate() {
    std::erase_if(active_, [this](const AudioElm& sound) {
        const bool over = engine::Clock::Time() >= sound.endTime;
        if (over) sources_.Return(*sound.source);
        return over;
    });
}

int ManualAudioController::PlayDelayed(const AudioClipRef& clip, float delay, float volume,
                                       const AudioGroupRef& group) {
    constexpr int Ids = 100'000'000;
    do {
        // Handles run from 1 to 99,999,999 and then start again at 1. The loop skips those still
        // in use, so a long-running sound keeps its handle.
        curId_ = curId_ + 1 < Ids ? curId_ + 1 : 1;
    } while (active_.contains(curId_));
    AudioSource& source = sources_.Take(clip, volume, group);
    source.PlayDelayed(delay);
    active_[curId_] = &source;
    return curId_;
}

void ManualAudioController::Stop(int id) {
    const auto sound = active_.find(id);
    if (sound == active_.end()) return engine::Log::Error("Audio", "invalid handle: {}", id);
    sources_.Return(*sound->second);
    active_.erase(sound);
}

BgmController::BgmController(engine::SceneObject& object)
    : source(object.AddComponent<AudioSource>()) {
    source.playOnAwake = false;
}

void BgmController::Start(const AudioClipRef& clip, float volume, bool loop) {
    source.Stop();
    source.volume = volume;
    source.clip = clip;
    source.loop = loop;
    source.Play();
}

// Start() leaves the intro flag alone, so each caller sets it afterwards.
void BgmController::Play(const AudioClipRef& clip, float volume) {
    Start(clip, volume, true);
    isPlayingIntro_ = false;
}

void BgmController::Play(const AudioClipRef& introClip, const AudioClipRef& loopClip,
                         float introVolume, float loopVolume) {
    Start(introClip, introVolume, false);
    loopClip_ = loopClip;
    loopVolume_ = loopVolume;
    isPlayingIntro_ = true;
}

void BgmController::Stop() {
    source.Stop();
    // Without this, OnUpdate() would take the stopped intro for a finished one and start the loop.
    isPlayingIntro_ = false;
}

void BgmController::OnUpdate() {
    if (isPlayingIntro_ && !source.IsPlaying()) Play(loopClip_, loopVolume_);
}

// The parts of AudioManager that play music, and sounds that repeat for a given time or until they
// are stopped.
#pragma once

#include <deque>
#include <map>
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/sound/audio_source.h"

using AudioClipRef = engine::AssetRef<engine::AudioClip>;
using AudioGroupRef = engine::AssetRef<engine::AudioMixerGroup>;

// A pool of audio sources that repeat their clip. Return() stops a source and keeps it for the next
// call of Take(). All sources are components of one scene object.
class LoopingSources {
  public:
    explicit LoopingSources(engine::SceneObject& object) : object_(&object) {}

    engine::AudioSource& Take(const AudioClipRef& clip, float volume, const AudioGroupRef& group);
    void Return(engine::AudioSource& source);

  private:
    engine::SceneObject* object_;
    std::deque<engine::AudioSource*> idle_;
};

class TimeAudioController {
  public:
    explicit TimeAudioController(engine::SceneObject& object) : sources_(object) {}

    // Repeats the clip for `time` seconds of game time.
    void Play(const AudioClipRef& clip, float time, float volume, const AudioGroupRef& group);
    void OnUpdate();

  private:
    struct AudioElm {
        engine::AudioSource* source;
        double endTime;
    };

    LoopingSources sources_;
    std::vector<AudioElm> active_;
};

class ManualAudioController {
  public:
    explicit ManualAudioController(engine::SceneObject& object) : sources_(object) {}

    // Repeats the clip until Stop() is called with the returned id.
    int Play(const AudioClipRef& clip, float volume, const AudioGroupRef& group) {
        return PlayDelayed(clip, 0, volume, group);
    }
    int PlayDelayed(const AudioClipRef& clip, float delay, float volume,
                    const AudioGroupRef& group);
    void Stop(int id);

  private:
    LoopingSources sources_;
    std::map<int, engine::AudioSource*> active_;
    int curId_ = 0;
};

class BgmController {
  public:
    explicit BgmController(engine::SceneObject& object);

    void Play(const AudioClipRef& clip, float volume);
    // Plays introClip once, then repeats loopClip.
    void Play(const AudioClipRef& introClip, const AudioClipRef& loopClip, float introVolume,
              float loopVolume);
    void Stop();
    void OnUpdate();

    engine::AudioSource& source;

  private:
    void Start(const AudioClipRef& clip, float volume, bool loop);

    bool isPlayingIntro_ = false;
    float loopVolume_ = 0;
    AudioClipRef loopClip_;
};

// Plays sound effects and music:
//
//   App::Instance->audioManager->PlaySfx("sfx_general_btn");  // a key of the audio table
//
// Effects can overlap. Scenes play their own music, with an AudioSource in the group Master/MUS.
// The player's volume settings are in sound_helper.h.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/audio/audio_controllers.h"

class AudioManager : public engine::Owner {
  public:
    AudioManager() = default;
    ~AudioManager() override;

    void Init();
    void Tick();  // called once per rendered frame

    // Plays a sound of the audio table, in the group Master/SFX or through another AudioSource.
    void PlaySfx(const std::string& key, engine::AudioSource* source = nullptr);
    // Loads a clip from AssetRaw/Audio/SFX and passes it to the callback, possibly before
    // returning. If loading fails, passes null.
    void GetClip(const std::string& name, std::function<void(const AudioClipRef&)> callback);

    // Set the volume of the sound effects and of the music, from 0 to 1.
    void SetVolume(float rate) { SetLevel("SfxVolume", rate); }
    void SetBgmVolume(float rate) { SetLevel("MusVolume", rate); }

    void StopManualSfx(int id) { manualAudio->Stop(id); }

    std::optional<TimeAudioController> timeAudio;
    std::optional<ManualAudioController> manualAudio;
    std::optional<BgmController> bgm;
    AudioGroupRef masterGroup, musGroup, sfxGroup;  // null until the mixer is loaded

  private:
    void OnMixerLoad(const engine::AssetRef<engine::AudioMixer>& mixer);
    void SetLevel(const char* level, float rate);

    engine::Ref<engine::SceneObject> audioObj_;
    engine::AudioSource* source_ = nullptr;  // plays the sound effects
    engine::AssetRef<engine::AudioMixer> mixer_;
    std::map<std::string, AudioClipRef> audioCache_;
};

// A sound that AudioManager::manualAudio repeats until Stop() is called. The id comes from Play().
struct ManualAudioHandle {
    int Id = 0;

    bool IsStopped() const { return Id < 1; }
    void Stop();
};

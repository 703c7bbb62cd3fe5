/*
 * Takes a sound effect from its table key to a playing source. PlaySfx() finds the table row, and
 * GetClip() supplies the clip from audioCache_ or loads it. Init() must run before Tick(), which
 * uses the controllers it creates. The mixer arrives later through OnMixerLoad(), which connects
 * the sources to their groups and applies the saved volumes.
 */
#include "core/audio/audio_manager.h"

#include "assets/assets_manager.h"
#include "config/config_mgr.h"
#include "config/tables/audio_conf.h"
#include "core/app.h"
#include "core/audio/sound_helper.h"
#include "engine/tasks/log.h"

using engine::Log;
using engine::SceneObject;

AudioManager::~AudioManager() {
    if (audioObj_) audioObj_->Destroy();
}

void AudioManager::Init() {
    SceneObject& root = SceneObject::Create("Audio");
    root.KeepAcrossScenes();
    audioObj_ = &root;
    source_ = &SceneObject::Create("Sfx", &root).AddComponent<engine::AudioSource>();
    timeAudio.emplace(SceneObject::Create("TimeAudio", &root));
    manualAudio.emplace(SceneObject::Create("ManualAudio", &root));
    bgm.emplace(SceneObject::Create("Bgm", &root));
    // OnMixerLoad() uses source_ and bgm, so both are created before the load starts.
    AssetsManager::Load(
        this, "AssetRaw/Audio/Mixers/Master.mixer",
        [this](const engine::AssetRef<engine::AudioMixer>& mixer) { OnMixerLoad(mixer); });
}

void AudioManager::Tick() {
    timeAudio->OnUpdate();
    bgm->OnUpdate();
}

void AudioManager::OnMixerLoad(const engine::AssetRef<engine::AudioMixer>& mixer) {
    mixer_ = mixer;
    masterGroup = mixer->FindGroup("Master");
    musGroup = mixer->FindGroup("Master/MUS");
    sfxGroup = mixer->FindGroup("Master/SFX");
    source_->outputGroup = sfxGroup;
    bgm->source.outputGroup = musGroup;
    SetVolume(SoundHelper::GetSoundVolume());
    SetBgmVolume(SoundHelper::GetBgmVolume());
}

void AudioManager::SetLevel(const char* level, float rate) {
    // A rate of 1 gives level 0, 0.5 gives -10, and 0.05 or less gives -80. Rates above 1 count as
    // 1.
    constexpr float Silence = -80;
    // Has no effect before the mixer is loaded. OnMixerLoad() then applies the saved volumes.
    if (mixer_) mixer_->SetLevel(level, rate <= 0.05f ? Silence : std::min(rate, 1.0f) * 20 - 20);
}

void AudioManager::PlaySfx(const std::string& key, engine::AudioSource* source) {
    if (!ConfigMgr::GetInstance().configInited)
        return Log::Warning("Audio", "配置未初始化，无法播放音效");
    const Configs::AudioConf* row = AudioConfManager::GetByButtonName(key);
    if (!row) return Log::Error("Audio", "音效表不存在key: {}", key);
    Log::Info("Audio", "key: {}, name: {}", key, row->AudioName);
    // The clip may arrive after the source is gone, so the callback holds a Ref and tests it
    // again.
    GetClip(row->AudioName, [volume = row->Volume, source = engine::Ref(source ? source : source_)](
                                const AudioClipRef& clip) {
        if (source && clip) source->PlayOnce(clip, volume);
    });
}

void AudioManager::GetClip(const std::string& name,
                           std::function<void(const AudioClipRef&)> callback) {
    const auto cached = audioCache_.find(name);
    if (cached != audioCache_.end()) return callback(cached->second);
    const auto finish = [this, name, callback](const AudioClipRef& clip) {
        // A failed load is stored as null too, so later calls get null without loading again. If
        // two loads of a name overlap, the first result stays.
        audioCache_.try_emplace(name, clip);
        callback(clip);
    };
    AssetsManager::Load(this, "AssetRaw/Audio/SFX/" + name, finish,
                        [finish](const std::string&) { finish(nullptr); });
}

void ManualAudioHandle::Stop() {
    App::Instance->audioManager->StopManualSfx(Id);
    // Makes IsStopped() return true.
    Id = -1;
}

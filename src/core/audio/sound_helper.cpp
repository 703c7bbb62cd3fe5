/*
 * Keeps the settings in Preferences. The volume setters also pass the new value to the
 * AudioManager, which must exist by then. If its mixer is not loaded yet, the saved value takes
 * effect in OnMixerLoad().
 */
#include "core/audio/sound_helper.h"

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "engine/files/preferences.h"

using engine::Preferences;

float SoundHelper::GetSoundVolume() {
    return Preferences::GetFloat("soundVolume", 1);
}

void SoundHelper::SetSoundVolume(float volume) {
    Preferences::SetFloat("soundVolume", volume);
    App::Instance->audioManager->SetVolume(volume);
}

float SoundHelper::GetBgmVolume() {
    return Preferences::GetFloat("bgmVolume", 1);
}

void SoundHelper::SetBgmVolume(float volume) {
    Preferences::SetFloat("bgmVolume", volume);
    App::Instance->audioManager->SetBgmVolume(volume);
}

void SoundHelper::SetShakeStatus(bool status) {
    Preferences::SetInt("shakeStatus", status ? 1 : 0);
}

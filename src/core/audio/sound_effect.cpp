/*
 * Plays a node's sounds in two steps: OnCreated() and OnEnabled() lead to isDue_ being set, and
 * OnLateFrame() plays the sound, unless OnDisabled() has cleared the flag before.
 */
#include "core/audio/sound_effect.h"

#include "config/config_mgr.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "engine/draw/particles.h"
#include "engine/scene/component_type.h"

COMPONENT(SoundEffect);

void SoundEffect::OnCreated() {
    if (auto* const particles = Object().Get<engine::ParticleMotion>())
        particles->started.Add(GetLife(), [this] { isDue_ = playOnAwake; });
}

void SoundEffect::OnEnabled() {
    if (!Object().Get<engine::ParticleMotion>()) isDue_ = playOnAwake;
}

void SoundEffect::OnLateFrame() {
    // Clears the flag first, so several starts within a frame give one sound.
    if (std::exchange(isDue_, false)) PlaySfx("");
}

void SoundEffect::PlaySfx(const std::string& key) {
    // Before the tables are loaded, messages and entry screens are silent.
    if (!App::Instance || !App::Instance->audioManager || !ConfigMgr::GetInstance().configInited)
        return;
    // Also keeps the modulo below from dividing by zero.
    if (key.empty() && keys.empty()) return;
    App::Instance->audioManager->PlaySfx(key.empty() ? keys[next_++ % keys.size()] : key,
                                         Object().Get<engine::AudioSource>());
}

// A sound. Its length is correct even without a sound card, so that code can wait for its end.
#pragma once

#include <memory>
#include <span>

#include "engine/scene/asset.h"

struct Mix_Chunk;

namespace engine {

class AudioClip : public Asset {
  public:
    AudioClip() = default;
    // Creates a clip of silence.
    AudioClip(std::string clipName, float seconds) : length(seconds) { name = std::move(clipName); }

    float length = 0;  // seconds
    std::shared_ptr<Mix_Chunk> samples;
    // Set instead of `samples` for sounds of at least 30 seconds, such as music. They are decoded
    // while they play. Only one of them plays at a time: the next one stops it. It is a Mix_Music,
    // whose struct has different names in different versions of SDL_mixer.
    std::shared_ptr<void> music;

  protected:
    void Free() override {
        samples.reset();
        music.reset();
    }
};

// Reads the contents of a WAV, OGG or similar file. Logs a warning and returns null on failure.
// While the game is connecting to a lost sound server, returns an empty clip, which gets its length
// and its samples afterwards.
AssetRef<AudioClip> DecodeSound(std::span<const std::uint8_t> file, const std::string& name);

}  // namespace engine

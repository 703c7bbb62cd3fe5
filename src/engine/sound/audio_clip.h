// A sound. Its length is exact whether anybody hears it or not.
#pragma once

#include <memory>
#include <span>

#include "engine/scene/asset.h"

struct Mix_Chunk;

namespace engine {

class AudioClip : public Asset {
  public:
    AudioClip() = default;
    // A silence.
    AudioClip(std::string clipName, float seconds) : length(seconds) { name = std::move(clipName); }

    float length = 0;  // seconds
    std::shared_ptr<Mix_Chunk> samples;

  protected:
    void Free() override { samples.reset(); }
};

// From the bytes of a WAV, OGG or the like; null, with a warning that names it, when it is none.
AssetRef<AudioClip> DecodeSound(std::span<const std::uint8_t> file, const std::string& name);

}  // namespace engine

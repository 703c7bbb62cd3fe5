// Sounds are mixed in groups, each as loud as its level and those of the groups above it allow.
#pragma once

#include <vector>

#include "engine/files/json.h"
#include "engine/files/result.h"
#include "engine/scene/asset.h"

namespace engine {

class AudioMixerGroup : public Asset {
  public:
    std::string level;  // the name by which its level is set, if it has one
    float decibels = 0;
    AssetRef<AudioMixerGroup> parent;

    // From 0 to 1. At -80 dB nothing is left.
    float Loudness() const;
};

class AudioMixer : public Asset {
  public:
    std::vector<AssetRef<AudioMixerGroup>> groups;

    // The first whose path is this or ends in it: "Master/SFX", "SFX". Null when there is none.
    AssetRef<AudioMixerGroup> FindGroup(std::string_view path) const;
    // Whether there is such a level.
    bool SetLevel(std::string_view level, float decibels);
};

// How a mixer is written:
//
//   mixer Master
//     groups = [{path: Master}, {path: Master/SFX, level: SfxVolume, decibels: -6}]
Result<AssetRef<AudioMixer>> ReadMixer(std::string_view name, const Json& fields);

}  // namespace engine

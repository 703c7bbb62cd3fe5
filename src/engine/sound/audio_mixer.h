// Groups of sounds with a common volume, such as music and effects. Groups can contain others: the
// volume of the outer group then also applies to the sounds of the inner one.
#pragma once

#include <vector>

#include "engine/files/json.h"
#include "engine/files/result.h"
#include "engine/scene/asset.h"

namespace engine {

class AudioMixerGroup : public Asset {
  public:
    std::string level;  // SetLevel() finds the group by this name
    float decibels = 0;
    AssetRef<AudioMixerGroup> parent;

    // Returns the volume factor, including all parents: 1 at 0 dB, and 0 at -80 dB or less.
    float Loudness() const;
};

class AudioMixer : public Asset {
  public:
    std::vector<AssetRef<AudioMixerGroup>> groups;

    // Returns a group by its path, such as "Master/SFX", or by the end of its path, such as "SFX".
    // Returns the first one that matches, or null.
    AssetRef<AudioMixerGroup> FindGroup(std::string_view path) const;
    // Sets the volume of all groups whose `level` has this name. Returns false if there is none.
    bool SetLevel(std::string_view level, float decibels);
};

// Reads the field of a template that refers to a group, such as "Mixers/Master.mixer#Master/SFX".
bool ReadJson(RecordReader& reader, const Json& json, AssetRef<AudioMixerGroup>& group);

// Reads a mixer. In a template, a mixer is written like this:
//
//   mixer Master
//     groups = [{path: Master}, {path: Master/SFX, level: SfxVolume, decibels: -6}]
Result<AssetRef<AudioMixer>> ReadMixer(std::string_view name, const Json& fields);

}  // namespace engine

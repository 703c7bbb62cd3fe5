#include "engine/sound/audio_mixer.h"

#include <boost/describe/class.hpp>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/files/records.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

struct GroupText {
    std::string path;
    std::string level;
    float decibels = 0;
};
BOOST_DESCRIBE_STRUCT(GroupText, (), (path, level, decibels))

struct MixerText {
    std::vector<GroupText> groups;
};
BOOST_DESCRIBE_STRUCT(MixerText, (), (groups))

const bool registered = RegisterTemplatePart("mixer", ReadMixer);

}  // namespace

float AudioMixerGroup::Loudness() const {
    constexpr float Silence = -80;
    const float own = decibels <= Silence ? 0 : std::pow(10.0f, decibels / 20);
    return parent ? own * parent->Loudness() : own;
}

AssetRef<AudioMixerGroup> AudioMixer::FindGroup(std::string_view path) const {
    for (const AssetRef<AudioMixerGroup>& group : groups)
        if (group->name == path || group->name.ends_with("/" + std::string(path))) return group;
    return nullptr;
}

bool AudioMixer::SetLevel(std::string_view level, float decibels) {
    bool found = false;
    for (const AssetRef<AudioMixerGroup>& group : groups) {
        if (group->level != level || level.empty()) continue;
        group->decibels = decibels;
        found = true;
    }
    return found;
}

Result<AssetRef<AudioMixer>> ReadMixer(std::string_view name, const Json& fields) {
    RecordReader reader(Keys::Exact, UnknownKeys::Mistakes);
    MixerText text;
    if (!reader.Read(fields, text)) return {{}, reader.Error()};
    const auto mixer = std::make_shared<AudioMixer>();
    mixer->name = name;
    for (const GroupText& written : text.groups) {
        const auto group = std::make_shared<AudioMixerGroup>();
        group->name = written.path;
        group->level = written.level;
        group->decibels = written.decibels;
        const std::size_t slash = written.path.rfind('/');
        if (slash != written.path.npos) {
            group->parent = mixer->FindGroup(written.path.substr(0, slash));
            if (!group->parent) return {{}, "the group above " + written.path + " is missing"};
        }
        mixer->groups.push_back(group);
    }
    return {mixer, {}};
}

}  // namespace engine

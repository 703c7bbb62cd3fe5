/*
 * Builds mixers from template fields and finds their groups by path. ReadMixer() links each inner
 * group to the one above it, Loudness() multiplies the factors along these links, and SetLevel()
 * changes the decibels that Loudness() reads. ReadJson() gives a component a reference to one
 * group.
 */
#include "engine/sound/audio_mixer.h"

#include <boost/describe/class.hpp>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/files/records.h"
#include "engine/scene/template.h"
#include "engine/scene/template_reference.h"

namespace engine {
namespace {

// The member names are the keys in the template, so renaming one changes the format.
struct GroupFields {
    std::string path;
    std::string level;
    float decibels = 0;
};
BOOST_DESCRIBE_STRUCT(GroupFields, (), (path, level, decibels))

struct MixerFields {
    std::vector<GroupFields> groups;
};
BOOST_DESCRIBE_STRUCT(MixerFields, (), (groups))

const bool registeredMixer = RegisterTemplatePart("mixer", ReadMixer);

}  // namespace

float AudioMixerGroup::Loudness() const {
    constexpr float Silence = -80;
    // At -6 dB the factor is about 0.5, and a group of -6 dB inside another one of -6 dB gets
    // about 0.25. At -80 dB the power would still give 0.0001, so silence needs its own case.
    const float own = decibels <= Silence ? 0 : std::pow(10.0f, decibels / 20);
    return parent ? own * parent->Loudness() : own;
}

AssetRef<AudioMixerGroup> AudioMixer::FindGroup(std::string_view path) const {
    // Because of the added slash, only whole parts of a path match: "SFX" finds "Master/SFX", but
    // not "Master/MySFX".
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

bool ReadJson(RecordReader& reader, const Json& json, AssetRef<AudioMixerGroup>& group) {
    std::string path;
    if (!reader.Read(json, path)) return false;
    const std::size_t mark = path.find('#');
    const auto mixer = std::dynamic_pointer_cast<AudioMixer>(
        static_cast<TemplateReader&>(reader).FindAsset(path.substr(0, mark), typeid(AudioMixer)));
    // A missing mixer leaves `group` as it was and does not fail the read here, unlike a missing
    // group.
    if (!mixer) return true;
    // Keeps the mixer in use. Otherwise, it could be loaded again, and SetLevel() would only change
    // the groups of the new one.
    group = {mixer, mixer->FindGroup(path.substr(mark + 1)).get()};
    return group || reader.Fail("there is no group " + path);
}

Result<AssetRef<AudioMixer>> ReadMixer(std::string_view name, const Json& fields) {
    RecordReader reader(Keys::Exact, UnknownKeys::Errors);
    MixerFields text;
    if (!reader.Read(fields, text)) return {{}, reader.Error()};
    const auto mixer = std::make_shared<AudioMixer>();
    mixer->name = name;
    for (const GroupFields& description : text.groups) {
        const auto group = std::make_shared<AudioMixerGroup>();
        group->name = description.path;
        group->level = description.level;
        group->decibels = description.decibels;
        const std::size_t slash = description.path.rfind('/');
        if (slash != description.path.npos) {
            // Searches only the groups added so far, so an outer group must be listed before its
            // inner ones.
            group->parent = mixer->FindGroup(description.path.substr(0, slash));
            if (!group->parent) return {{}, "the group above " + description.path + " is missing"};
        }
        mixer->groups.push_back(group);
    }
    return {mixer, {}};
}

}  // namespace engine

// Reads curves, clips and controllers from templates and from their own files.
#include <nlohmann/json.hpp>

#include "engine/anim/animation_clip.h"
#include "engine/anim/animator_controller.h"
#include "engine/files/records.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

// An event as it is written in a clip. ReadClip() copies these fields into the events of the clip.
struct EventFields {
    float time = 0;
    std::string call;
    CallArgument with;
};
BOOST_DESCRIBE_STRUCT(EventFields, (), (time, call, with))

struct ControllerFields {
    std::vector<AnimatorController::State> states;
    std::vector<AnimatorController::Transition> fromAny;
};
BOOST_DESCRIBE_STRUCT(ControllerFields, (), (states, fromAny))

bool ReadParts(RecordReader& reader, const Json& json, std::vector<float>& parts) {
    if (json.is_array()) return reader.Read(json, parts);
    if (json.is_string()) {
        // A string is read as a color and always gives four parts, so all other values of the same
        // curve need four as well.
        Color color;
        if (!reader.Read(json, color)) return false;
        parts = {color.r, color.g, color.b, color.a};
        return true;
    }
    // A single number or boolean gives one part. True becomes 1 and false 0.
    parts.resize(1);
    if (!json.is_boolean()) return reader.Read(json, parts[0]);
    parts[0] = json.get<bool>();
    return true;
}

// In "@Panel/Title.CanvasGroup.alpha", the path of the node ends at the first dot after the last
// slash.
AnimationClip::Track NameTrack(std::string_view name) {
    // Without the @, the whole key is the property, including its dots. The empty node stands for
    // the animated object itself.
    if (!name.starts_with('@')) return {"", std::string(name), {}};
    name.remove_prefix(1);
    const std::size_t slash = name.rfind('/');
    // Starting at the last slash keeps dots in earlier names of the path. In
    // "Panel/Title.CanvasGroup.alpha", the slash is at 5 and the dot at 11, which gives the node
    // "Panel/Title" and the property "CanvasGroup.alpha".
    const std::size_t dot = name.find('.', slash == name.npos ? 0 : slash);
    return {std::string(name.substr(0, dot)),
            std::string(dot == name.npos ? "" : name.substr(dot + 1)),
            {}};
}

// Registers both readers as a side effect of initializing this constant.
const bool registeredParts =
    RegisterTemplatePart("clip", &ReadClip) && RegisterTemplatePart("controller", &ReadController);

}  // namespace

// Collects the keys by part and then makes one curve from each list. For {0: [0, -120], 0.3: [0,
// 0]}, keys[0] holds the values 0 and 0, and keys[1] holds -120 and 0. The output is changed only
// after all input was read, so it keeps its content on failure.
bool ReadCurves(RecordReader& reader, const Json& json, bool loops, std::vector<Curve>& curves) {
    std::optional<Ease> ease;
    std::vector<std::vector<Curve::Key>> keys;
    const auto add = [&](float time, const Json& value) {
        std::vector<float> parts;
        if (!ReadParts(reader, value, parts)) return false;
        if (keys.empty()) keys.resize(parts.size());
        if (keys.size() != parts.size())
            return reader.Fail("the values of a curve must have the same number of parts");
        for (std::size_t i = 0; i < parts.size(); ++i) keys[i].push_back({time, parts[i]});
        return true;
    };
    if (!json.is_object()) {
        if (!add(0, json)) return false;
    } else {
        for (const auto& [key, value] : json.items()) {
            float time = 0;
            // The ease can stand before or after the times, because it is used only when all keys
            // are collected.
            if (key == "ease") {
                if (!reader.Read(value, ease)) return false;
            } else if (!detail::Parse(key, time)) {
                return reader.Fail("expected a time in seconds or \"ease\", found " + key);
            } else if (!add(time, value)) {
                return false;
            }
        }
    }
    curves.clear();
    for (std::vector<Curve::Key>& part : keys) {
        // No list is empty here, because add() puts a key into each list as soon as it creates
        // them. So front() and back() exist.
        const bool closed = loops && part.front().value == part.back().value;
        curves.emplace_back(std::move(part), ease, closed);
    }
    return true;
}

bool ReadJson(RecordReader& reader, const Json& json, Curve& curve) {
    std::vector<Curve> curves;
    if (!ReadCurves(reader, json, false, curves)) return false;
    // An object without times gives no curve, and a value such as [0, 1] gives two. Both are
    // refused.
    if (curves.size() != 1) return reader.FailExpecting("a curve of single numbers", json);
    curve = std::move(curves[0]);
    return true;
}

Result<AssetRef<AnimationClip>> ReadClip(std::string_view name, const Json& fields) {
    const auto clip = std::make_shared<AnimationClip>();
    clip->name = name;
    RecordReader reader;
    const auto read = [&](const std::string& key, const Json& value) {
        if (key == "length") return reader.Read(value, clip->length);
        if (key == "loop") return reader.Read(value, clip->loop);
        if (key == "events") {
            std::vector<EventFields> events;
            if (!reader.Read(value, events)) return false;
            for (const EventFields& event : events)
                clip->events.push_back({event.time, event.call, event.with});
            return true;
        }
        // Every other key names a track, so a misspelled "length" or "loop" is read as a property
        // to animate.
        AnimationClip::Track& track = clip->tracks.emplace_back(NameTrack(key));
        // The loop flag is taken from the fields and not from the clip, because its key may come
        // after this track.
        return ReadCurves(reader, value, fields.value("loop", false), track.curves);
    };
    for (const auto& [key, value] : fields.items())
        if (!read(key, value)) return {{}, key + ": " + reader.Error()};
    // This needs all tracks, so it runs after the loop. Curves that end at 0.3 and 0.5 raise the
    // length to at least 0.5. Events do not count, and a length that was given is kept even if
    // keys lie beyond it.
    if (!fields.contains("length"))
        for (const AnimationClip::Track& track : clip->tracks)
            for (const Curve& curve : track.curves)
                clip->length = std::max(clip->length, curve.Length());
    return {clip, {}};
}

bool ReadJson(RecordReader& reader, const Json& json, AnimatorController::Condition& condition) {
    std::string text;
    if (!reader.Read(json, text)) return false;
    condition = {};
    const bool negated = text.starts_with('!');
    // The search skips a leading "!", which negates the parameter and is not a comparison.
    const std::size_t sign = text.find_first_of("<>=!", negated);
    // The value stays 0 without a comparison, so "Open" becomes "not equal to 0" and "!Open"
    // becomes "equal to 0".
    condition.comparison = negated ? '=' : sign == text.npos ? '!' : text[sign];
    condition.parameter = text.substr(negated, sign - negated);
    // If only spaces are left, find_last_not_of() returns npos, and adding 1 wraps to 0. The name
    // is then empty and refused below.
    condition.parameter.resize(condition.parameter.find_last_not_of(' ') + 1);
    const auto fail = [&] {
        return reader.Fail("expected a condition such as Open, !Open or Speed > 2, found " + text);
    };
    if (condition.parameter.empty()) return fail();
    if (sign == text.npos) return true;
    // For "Level != 3", the sign is at 6, and skipping "=" and spaces finds the number at 9. A
    // condition such as "!Speed > 2" is refused, because it has both a negation and a comparison.
    const std::size_t number = text.find_first_not_of(text[sign] == '!' ? "= " : " ", sign + 1);
    if (negated || number == text.npos || !detail::Parse(text.substr(number), condition.value))
        return fail();
    return true;
}

Result<AssetRef<AnimatorController>> ReadController(std::string_view name, const Json& fields) {
    RecordReader reader(Keys::Exact, UnknownKeys::Errors);
    ControllerFields text;
    if (!reader.Read(fields, text)) return {{}, reader.Error()};
    const auto controller = std::make_shared<AnimatorController>();
    controller->name = name;
    controller->states = std::move(text.states);
    controller->fromAny = std::move(text.fromAny);
    // Finds the first transition whose target does not exist. It runs after the states were moved
    // into the controller, because Find() searches them there. So a transition may lead to a state
    // that is written later.
    const auto check = [&](const std::vector<AnimatorController::Transition>& transitions) {
        for (const auto& transition : transitions)
            if (!controller->Find(transition.to)) return transition.to;
        return std::string();
    };
    std::string missing = check(controller->fromAny);
    for (const AnimatorController::State& state : controller->states)
        if (missing.empty()) missing = check(state.next);
    if (!missing.empty()) return {{}, "there is no state " + missing};
    return {controller, {}};
}

}  // namespace engine

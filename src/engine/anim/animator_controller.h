// The states of an animator, each of which plays a clip, and the transitions between them.
#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/files/json.h"
#include "engine/files/result.h"
#include "engine/scene/asset.h"

namespace engine {

class AnimatorController : public Asset {
  public:
    // A condition of a transition. It can be written in five ways: "Open", "!Open", "Speed > 2",
    // "Level = 3" or "Level != 3". Booleans and triggers are 0 or 1.
    struct Condition {
        std::string parameter;
        char comparison = '!';
        float value = 0;

        bool Holds(float now) const {
            return comparison == '>'   ? now > value
                   : comparison == '<' ? now < value
                                       : (now == value) == (comparison == '=');
        }
    };

    struct Transition {
        std::string to;
        std::vector<Condition> when;  // all of these must be true
        // The transition waits until this part of the clip was played: 0.5 is half of it, 1 the
        // whole clip. By default, this is 0 if there are conditions, and 1 if there are none.
        std::optional<float> after;
        float blend = 0;  // seconds
    };

    struct State {
        std::string name;
        std::string clip;  // empty: the clip with the name of the state
        float speed = 1;
        std::vector<Transition> next;
    };

    std::vector<State> states;  // the first one is entered at the start
    std::vector<Transition> fromAny;

    const State* Find(std::string_view name) const {
        for (const State& state : states)
            if (state.name == name) return &state;
        return nullptr;
    }
};
BOOST_DESCRIBE_STRUCT(AnimatorController::Transition, (), (to, when, after, blend))
BOOST_DESCRIBE_STRUCT(AnimatorController::State, (), (name, clip, speed, next))

bool ReadJson(RecordReader& reader, const Json& json, AnimatorController::Condition& condition);

// Reads a controller. In a template, a controller is written like this:
//
//   controller Banner
//     states = [{name: Hidden}, {name: In}, {name: Out, next: [{to: Hidden}]}]
//     fromAny = [{to: In, when: [In]}, {to: Out, when: [Out], blend: 0.1}]
Result<AssetRef<AnimatorController>> ReadController(std::string_view name, const Json& fields);

}  // namespace engine

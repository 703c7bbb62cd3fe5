// The ids of all events and, at compile time, the shapes of their arguments.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>

enum class EventsDef : std::int32_t {
#define EVENT(id, name, words, ...) name = id,
#include "schema/events.def"
#undef EVENT
};

// What events carry is defined in the rooms that send them.
struct HitInfo;
struct Fix64_3;
class Actor;
class RedPointNode;
class RedPointShowItem;
enum class Tab : int;
enum class RankListType : int;
enum class RankListLocationType : int;
namespace Configs {
enum class EquipPart : int;
enum class FashionPart : int;
enum class RankType : int;
}  // namespace Configs
namespace game::commonshare {
class RankItem;
}
namespace game::player {
class NotifyReward;
}
namespace engine {
struct Vector2;
struct Vector3;
}  // namespace engine

namespace events {

template <class... Args>
struct Shape;

template <class Wanted, class... Shapes>
constexpr bool IsOneOf = (std::is_same_v<Wanted, Shapes> || ...);

template <class... Args>
consteval bool Carries(EventsDef event) {
    switch (event) {
#define EVENT(id, name, words, ...) \
    case EventsDef::name:           \
        return IsOneOf<Shape<Args...>, __VA_ARGS__>;
#include "schema/events.def"
#undef EVENT
    }
    return false;
}

// An event together with the types of its arguments. Made at compile time, where a wrong type is
// refused.
template <class... Args>
struct EventOf {
    consteval EventOf(EventsDef event) : event(event) {
        if (!Carries<Args...>(event))
            throw "this event carries other arguments: see schema/events.def";
    }
    EventsDef event;
};

}  // namespace events

// Defines the macro EVENT. The other headers of this folder use it to list the events by subject:
//
//   EVENT(163, ON_STORY_FINISH, void(int storyId));  // a story ended
//
// This declares EventsDef::ON_STORY_FINISH with an int argument. An event without a signature has
// no arguments. An event can also have several signatures. Do not reuse the numbers of deleted
// events.
#pragma once

#include <cstdint>
#include <type_traits>

// The number of an event. Identifies the event where its argument types are not needed.
enum class EventId : std::int32_t {};

template <class... Signatures>
struct Event {
    constexpr operator EventId() const { return id; }

    template <class... Args>
    static constexpr bool Accepts = sizeof...(Signatures) == 0
                                        ? sizeof...(Args) == 0
                                        : (std::is_same_v<void(Args...), Signatures> || ...);

    EventId id;
};

namespace EventsDef {
template <int number>
struct UsedNumber;  // defined once for each event, so that duplicate numbers do not compile
}

#define EVENT(number, name, ...)                                            \
    namespace EventsDef {                                                   \
    template <>                                                             \
    struct UsedNumber<number> {};                                           \
    inline constexpr Event<__VA_ARGS__> name{static_cast<EventId>(number)}; \
    }                                                                       \
    static_assert(true)  // requires a semicolon after EVENT()

// What stands behind the lists of events in this folder, one list a subject:
//
//   EVENT(163, ON_STORY_FINISH, void(int storyId));  // a story ended
//
// declares EventsDef::ON_STORY_FINISH, which carries an int. Without a shape it carries nothing; it
// may have several. Numbers are never used again.
#pragma once

#include <cstdint>
#include <type_traits>

// An event without its arguments, for data that names events.
enum class EventId : std::int32_t {};

template <class... Shapes>
struct Event {
    constexpr operator EventId() const { return id; }

    template <class... Args>
    static constexpr bool Carries = sizeof...(Shapes) == 0
                                        ? sizeof...(Args) == 0
                                        : (std::is_same_v<void(Args...), Shapes> || ...);

    EventId id;
};

namespace EventsDef {
template <int number>
struct Taken;  // a number that stands twice does not compile
}

#define EVENT(number, name, ...)                                            \
    namespace EventsDef {                                                   \
    template <>                                                             \
    struct Taken<number> {};                                                \
    inline constexpr Event<__VA_ARGS__> name{static_cast<EventId>(number)}; \
    }                                                                       \
    static_assert(true)  // takes the semicolon

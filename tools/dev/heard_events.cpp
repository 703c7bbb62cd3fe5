/*
 * Turns events into lines of text. While static objects are initialised, each EVENT line of the
 * included lists adds a function to All(). HearEvents() later calls these functions with one Ears
 * object, which registers an Ear for each form of an event that it can hear. When such an event is
 * sent, Ear::Hear() joins the name and the arguments and passes the line to say. The lists must be
 * included after EVENT is defined anew.
 */
#include "heard_events.h"

#include "core/events/event_dispatcher.h"
#include "engine/scene/math.h"
#include "gameserver/player.pb.h"
#include "words.h"

namespace {

struct Ear : engine::Owner {
    template <class... Args>
    void Hear(Args... args) {
        // An event without arguments gives just its name; otherwise a space and the text of each
        // argument follow in order.
        std::string text = name;
        ((text += " " + dev::ToText(args)), ...);
        say(text);
    }

    std::string name;
    std::function<void(const std::string&)> say;
};

struct Ears {
    template <class... Shapes>
    void Listen(const char* name, const Event<Shapes...>& event) {
        // An event without shapes carries nothing and is heard as void(). One with several shapes
        // gets a listener for each. The null pointers are never called: they only let the compiler
        // deduce the argument types.
        if constexpr (sizeof...(Shapes) == 0)
            Listen(name, event, static_cast<void (*)()>(nullptr));
        else
            (Listen(name, event, static_cast<Shapes*>(nullptr)), ...);
    }
    template <class Event, class... Args>
    void Listen(const char* name, const Event& event, void (*)(Args...)) {
        // sizeof only works for complete types, so an event with a type that is merely declared
        // here is left out at compile time instead of breaking the build. Without arguments the
        // condition is true.
        if constexpr ((requires { sizeof(Args); } && ...)) {
            Ear& ear = *ears.emplace_back(std::make_unique<Ear>());
            ear.name = name;
            ear.say = say;
            // The dispatcher gets the address of the ear. That is why ears holds pointers: an Ear
            // stays in place when the vector grows.
            events.Register(event, &ear, &Ear::Hear<Args...>);
        }
    }

    EventDispatcher& events;
    std::function<void(const std::string&)> say;
    std::vector<std::unique_ptr<Ear>> ears;
};

// A static inside a function exists from its first use, so the initialisers below can already add
// to it.
std::vector<void (*)(Ears&)>& All() {
    static std::vector<void (*)(Ears&)> all;
    return all;
}

}  // namespace

// Includes the lists of events again with another macro, so that each line also registers a
// listener.
#undef EVENT
#define EVENT(number, name, ...)                                            \
    namespace EventsDef {                                                   \
    template <>                                                             \
    struct Taken<number> {};                                                \
    inline constexpr Event<__VA_ARGS__> name{static_cast<EventId>(number)}; \
    }                                                                       \
    [[maybe_unused]] static const bool isHeard##number =                    \
        (All().push_back([](Ears& ears) { ears.Listen(#name, EventsDef::name); }), true)

#include "core/events/app_events.h"
#include "core/events/coach_events.h"
#include "core/events/equip_events.h"
#include "core/events/fashion_events.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/events/match_events.h"
#include "core/events/player_events.h"
#include "core/events/rank_events.h"
#include "core/events/red_dot_events.h"
#include "core/events/reward_events.h"

std::shared_ptr<void> dev::HearEvents(EventDispatcher& events,
                                      std::function<void(const std::string&)> say) {
    // Ears keeps a reference to the dispatcher and owns all listeners, so the dispatcher must
    // outlive the returned pointer.
    const auto ears = std::make_shared<Ears>(Ears{events, std::move(say), {}});
    for (const auto listen : All()) listen(*ears);
    return ears;
}

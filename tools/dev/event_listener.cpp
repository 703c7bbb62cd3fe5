/*
 * Prints events by registering a generated listener for each one. While static variables are
 * initialized, every expansion of EVENT below appends a function to one shared list.
 * ListenToEvents later runs these functions on a new Listeners object, which deduces the argument
 * types of each event and registers a matching PrintEvent. The returned pointer owns all the
 * listeners, so their lifetime is in the hands of the caller.
 */
#include "event_listener.h"

#include "argument_reader.h"
#include "core/events/event_dispatcher.h"
#include "engine/scene/math.h"
#include "gameserver/player.pb.h"

namespace {

struct Listener : engine::Owner {
    template <class... Args>
    void PrintEvent(Args... args) {
        std::string text = name;
        ((text += " " + dev::ToText(args)), ...);
        print(text);
    }

    std::string name;
    std::function<void(const std::string&)> print;
};

struct Listeners {
    template <class... Shapes>
    void Listen(const char* name, const Event<Shapes...>& event) {
        // Without shapes, the fold below would call nothing, so an event without arguments gets
        // the signature void() explicitly.
        if constexpr (sizeof...(Shapes) == 0)
            Listen(name, event, static_cast<void (*)()>(nullptr));
        else
            (Listen(name, event, static_cast<Shapes*>(nullptr)), ...);
    }
    template <class Event, class... Args>
    void Listen(const char* name, const Event& event, void (*)(Args...)) {
        // sizeof is invalid for a type that is only declared, so a shape with such an argument
        // gets no listener. For an empty list of arguments the condition is true.
        if constexpr ((requires { sizeof(Args); } && ...)) {
            Listener& listener = *listeners.emplace_back(std::make_unique<Listener>());
            listener.name = name;
            listener.print = print;
            events.Register(event, &listener, &Listener::PrintEvent<Args...>);
        }
    }

    EventDispatcher& events;
    std::function<void(const std::string&)> print;
    // The dispatcher receives the address of each listener. The unique_ptr keeps that address
    // valid when the vector grows.
    std::vector<std::unique_ptr<Listener>> listeners;
};

std::vector<void (*)(Listeners&)>& Registrations() {
    // Created on the first call, so it exists no matter which static initializer runs first.
    static std::vector<void (*)(Listeners&)> registrations;
    return registrations;
}

}  // namespace

// Includes the lists of events a second time. This time, the macro EVENT registers a listener for
// each event.
#undef EVENT
// The specialization of UsedNumber makes a number that is used twice a compile error.
#define EVENT(number, name, ...)                                                      \
    namespace EventsDef {                                                             \
    template <>                                                                       \
    struct UsedNumber<number> {};                                                     \
    inline constexpr Event<__VA_ARGS__> name{static_cast<EventId>(number)};           \
    }                                                                                 \
    [[maybe_unused]] static const bool isRegistered##number =                         \
        (Registrations().push_back(                                                   \
             [](Listeners& listeners) { listeners.Listen(#name, EventsDef::name); }), \
         true)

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

std::shared_ptr<void> dev::ListenToEvents(EventDispatcher& events,
                                          std::function<void(const std::string&)> print) {
    // The shared_ptr<void> returned below still destroys a Listeners object, because the deleter
    // is chosen here.
    const auto listeners = std::make_shared<Listeners>(Listeners{events, std::move(print), {}});
    for (const auto listen : Registrations()) listen(*listeners);
    return listeners;
}

// The global event bus. Dispatch() immediately calls all listeners that have registered for the
// event with the same argument types, the latest first:
//
//   dispatcher.Register(EventsDef::ON_SHOP_BUY, this, &UIStore::OnBuy);
//   dispatcher.Dispatch(EventsDef::ON_STORY_FINISH, storyId);
//
// Wrong argument types do not compile. A listener must be an engine::Owner and is not called after
// it has ended. Unregister it only to stop earlier.
#pragma once

#include <array>
#include <cstring>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "core/events/event.h"
#include "engine/tasks/life.h"

class EventDispatcher {
    template <class T>
    using Value = std::conditional_t<std::is_convertible_v<T, const char*>, std::string,
                                     std::remove_cvref_t<T>>;

  public:
    // Registering a listener again has no effect, except for events with two arguments: then the
    // listener is called once for each registration.
    template <class... Shapes, class Target, class Class, class... Args>
    void Register(const Event<Shapes...>& event, Target* target, void (Class::*method)(Args...)) {
        Check<Event<Shapes...>, Args...>();
        Register(event.id, Make(target, method), sizeof...(Args) == 2);
    }
    // For events that are selected by data. The listener is called only if there are no arguments.
    template <class Target, class Class>
    void RegisterPlain(EventId event, Target* target, void (Class::*method)()) {
        Register(event, Make(target, method), false);
    }

    template <class... Shapes, class Target, class Class, class... Args>
    void Unregister(const Event<Shapes...>& event, Target* target, void (Class::*method)(Args...)) {
        Check<Event<Shapes...>, Args...>();
        Unregister(event.id, Make(target, method));
    }
    template <class Target, class Class>
    void UnregisterPlain(EventId event, Target* target, void (Class::*method)()) {
        Unregister(event, Make(target, method));
    }

    // Passes a copy of the arguments to each listener. An exception from a listener ends the
    // dispatch and reaches the caller. Listeners may register, unregister and dispatch during the
    // call: new ones are called from the next dispatch on, removed ones are not called any more.
    template <class... Shapes, class... Args>
    void Dispatch(const Event<Shapes...>& event, const Args&... args) {
        Check<Event<Shapes...>, Args...>();
        Call(event.id, [&](const Listener& listener) {
            if (listener.shape != typeid(void(Value<Args>...))) return;
            using Caller = void (*)(const Listener&, const Value<Args>&...);
            reinterpret_cast<Caller>(listener.call)(listener, args...);
        });
    }

    bool HasListeners(EventId event) const;

  private:
    template <class Event, class... Args>
    static constexpr void Check() {
        static_assert(Event::template Carries<Value<Args>...>,
                      "this event carries other arguments: see where it is declared");
    }

    struct Listener {
        // A listener that has ended equals no other, because a new object may have its address.
        bool operator==(const Listener& other) const {
            return target == other.target && method == other.method && shape == other.shape &&
                   !Silent() && !other.Silent();
        }
        bool Silent() const { return removed || life.Ended(); }

        void* target;
        std::array<std::byte, 2 * sizeof(void*)> method{};
        std::type_index shape;
        void (*call)();
        engine::Life life;
        bool removed = false;
    };

    template <class Target, class Class, class... Args>
    static Listener Make(Target* target, void (Class::*method)(Args...)) {
        static_assert(sizeof(method) <= sizeof(Listener::method));
        Listener listener{static_cast<Class*>(target),
                          {},
                          typeid(void(std::remove_cvref_t<Args>...)),
                          nullptr,
                          target->GetLife()};
        std::memcpy(listener.method.data(), &method, sizeof method);
        void (*call)(const Listener&, const std::remove_cvref_t<Args>&...) =
            [](const Listener& listener, const std::remove_cvref_t<Args>&... args) {
                void (Class::*method)(Args...);
                std::memcpy(&method, listener.method.data(), sizeof method);
                (static_cast<Class*>(listener.target)->*method)(std::remove_cvref_t<Args>(args)...);
            };
        listener.call = reinterpret_cast<void (*)()>(call);
        return listener;
    }

    template <class Function>
    void Call(EventId event, Function&& function) {
        const auto found = table_.find(event);
        if (found == table_.end()) return;
        std::vector<Listener>& listeners = found->second;
        const Calling calling(*this, listeners);
        for (std::size_t i = listeners.size(); i-- > 0;) {
            const Listener& entry = listeners[i];
            if (entry.Silent()) continue;
            // Copied, because the list may grow during the call.
            const Listener listener{entry.target, entry.method, entry.shape, entry.call, {}};
            function(listener);
        }
    }

    // Listeners are removed from the lists only when no dispatch is running.
    struct Calling {
        Calling(EventDispatcher& dispatcher, std::vector<Listener>& listeners)
            : dispatcher(dispatcher), listeners(listeners) {
            ++dispatcher.calls_;
        }
        ~Calling() {
            if (--dispatcher.calls_ == 0) Sweep(listeners);
        }
        EventDispatcher& dispatcher;
        std::vector<Listener>& listeners;
    };

    void Register(EventId event, Listener listener, bool repeated);
    void Unregister(EventId event, const Listener& listener);
    static void Sweep(std::vector<Listener>& listeners);

    // Empty lists are kept, because panels open and close often.
    std::unordered_map<EventId, std::vector<Listener>> table_;
    int calls_ = 0;
};

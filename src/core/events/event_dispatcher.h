// The global event bus: senders announce that something happened, and everyone who registered for
// that event with the same arguments is called at once, the latest first.
//
//   dispatcher.Register(EventsDef::ON_SHOP_BUY, this, &UIStore::OnBuy);
//   dispatcher.Dispatch(EventsDef::ON_STORY_FINISH, storyId);
//
// Wrong arguments do not compile. A listener is an engine::Owner and falls silent when it ends;
// unregistering is for those who want to stop earlier.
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
    // A listener that is registered already is not added again, unless the event has two arguments:
    // then it is, and is called as often.
    template <class... Shapes, class Target, class Class, class... Args>
    void Register(const Event<Shapes...>& event, Target* target, void (Class::*method)(Args...)) {
        Check<Event<Shapes...>, Args...>();
        Register(event.id, Make(target, method), sizeof...(Args) == 2);
    }
    // For events that are named by data. It hears only what is sent without arguments.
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

    // Each listener gets its own copy of the arguments. What a listener throws ends the dispatch
    // and reaches the caller. Listeners may come, go and dispatch meanwhile: those who come are not
    // called this time, those who go are not called any more.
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
        // One that has ended is no other's equal: a new target may stand at its address.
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
            // A copy without its life: the list may grow during the call.
            const Listener listener{entry.target, entry.method, entry.shape, entry.call, {}};
            function(listener);
        }
    }

    // Lists keep their places while anyone walks through them.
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

    // Lists stay once they are there: panels come and go often.
    std::unordered_map<EventId, std::vector<Listener>> table_;
    int calls_ = 0;
};

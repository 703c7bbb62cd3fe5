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
#include <vector>

#include "core/events/event_shapes.h"
#include "engine/tasks/life.h"

class EventDispatcher {
    template <class T>
    using Value = std::conditional_t<std::is_convertible_v<T, const char*>, std::string,
                                     std::remove_cvref_t<T>>;
    template <class... Args>
    using EventOf = events::EventOf<Value<Args>...>;

  public:
    // A listener that is registered already is not added again, unless the event has two arguments:
    // then it is, and is called as often.
    template <class Target, class Class, class... Args>
    void Register(EventOf<Args...> event, Target* target, void (Class::*method)(Args...)) {
        Register(event.event, Make(target, method), sizeof...(Args) == 2);
    }
    // For events that are named by data. It hears only what is sent without arguments.
    template <class Target, class Class>
    void RegisterPlain(EventsDef event, Target* target, void (Class::*method)()) {
        Register(event, Make(target, method), false);
    }

    template <class Target, class Class, class... Args>
    void Unregister(EventOf<Args...> event, Target* target, void (Class::*method)(Args...)) {
        Unregister(event.event, Make(target, method));
    }
    template <class Target, class Class>
    void UnregisterPlain(EventsDef event, Target* target, void (Class::*method)()) {
        Unregister(event, Make(target, method));
    }

    // Each listener gets its own copy of the arguments. What a listener throws ends the dispatch
    // and reaches the caller. Listeners may come, go and dispatch meanwhile: those who come are not
    // called this time, those who go are not called any more.
    template <class... Args>
    void Dispatch(std::type_identity_t<EventOf<Args...>> event, const Args&... args) {
        Call(event.event, [&](const Listener& listener) {
            if (listener.shape != typeid(void(Value<Args>...))) return;
            using Caller = void (*)(const Listener&, const Value<Args>&...);
            reinterpret_cast<Caller>(listener.call)(listener, args...);
        });
    }

    bool HasListeners(EventsDef event) const;

  private:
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
    void Call(EventsDef event, Function&& function) {
        const std::size_t id = static_cast<std::size_t>(event);
        const Calling calling(*this, id);
        for (std::size_t i = table_[id].size(); i-- > 0;) {
            const Listener& entry = table_[id][i];
            if (entry.Silent()) continue;
            // A copy without its life: the list may grow during the call.
            const Listener listener{entry.target, entry.method, entry.shape, entry.call, {}};
            function(listener);
        }
    }

    // Lists keep their places while anyone walks through them.
    struct Calling {
        Calling(EventDispatcher& dispatcher, std::size_t id) : dispatcher(dispatcher), id(id) {
            ++dispatcher.calls_;
        }
        ~Calling() {
            if (--dispatcher.calls_ == 0) dispatcher.Sweep(id);
        }
        EventDispatcher& dispatcher;
        std::size_t id;
    };

    void Register(EventsDef event, Listener listener, bool repeated);
    void Unregister(EventsDef event, const Listener& listener);
    void Sweep(std::size_t id);

    static constexpr std::size_t Events = 0
#define EVENT(...) +1
#include "schema/events.def"
#undef EVENT
        ;
    std::array<std::vector<Listener>, Events> table_;
    int calls_ = 0;
};

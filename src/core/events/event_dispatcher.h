// Sends events to listeners. Dispatch() immediately calls all listeners that have registered for
// the event with the same argument types, starting with the latest one:
//
//   dispatcher.Register(EventsDef::ON_SHOP_BUY, this, &UIStore::OnBuy);
//   dispatcher.Dispatch(EventsDef::ON_STORY_FINISH, storyId);
//
// Wrong argument types do not compile. The class of a listener must derive from engine::Owner.
// Destroyed listeners are not called, so Unregister() is only needed to stop earlier.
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
    using Stored = std::conditional_t<std::is_convertible_v<T, const char*>, std::string,
                                      std::remove_cvref_t<T>>;

  public:
    // Registers a method of `target` as a listener. Registering the same method again has no
    // effect, except for methods with two parameters: they are called once for each registration.
    template <class... Signatures, class Target, class Class, class... Args>
    void Register(const Event<Signatures...>& event, Target* target,
                  void (Class::*method)(Args...)) {
        CheckArguments<Event<Signatures...>, Args...>();
        Register(event.id, MakeListener(target, method), sizeof...(Args) == 2);
    }
    // Like Register(), but for an event whose number comes from data, such as the settings of a
    // guide. The method is not called when the event is sent with arguments.
    template <class Target, class Class>
    void RegisterWithoutArguments(EventId event, Target* target, void (Class::*method)()) {
        Register(event, MakeListener(target, method), false);
    }

    template <class... Signatures, class Target, class Class, class... Args>
    void Unregister(const Event<Signatures...>& event, Target* target,
                    void (Class::*method)(Args...)) {
        CheckArguments<Event<Signatures...>, Args...>();
        Unregister(event.id, MakeListener(target, method));
    }

    // Passes a copy of the arguments to each listener. If a listener throws, the remaining
    // listeners are not called, and the caller receives the exception. A listener can register and
    // unregister listeners and dispatch events. Listeners that are removed during this dispatch are
    // not called any more, and new ones are not called yet.
    template <class... Signatures, class... Args>
    void Dispatch(const Event<Signatures...>& event, const Args&... args) {
        CheckArguments<Event<Signatures...>, Args...>();
        ForEachListener(event.id, [&](const Listener& listener) {
            if (listener.signature != typeid(void(Stored<Args>...))) return;
            using Caller = void (*)(const Listener&, const Stored<Args>&...);
            reinterpret_cast<Caller>(listener.call)(listener, args...);
        });
    }

    bool HasListeners(EventId event) const;

  private:
    template <class Event, class... Args>
    static constexpr void CheckArguments() {
        static_assert(Event::template Accepts<Stored<Args>...>,
                      "wrong argument types: see the signature of this event in core/events");
    }

    struct Listener {
        // A listener whose target has ended is not equal to any other. Otherwise, a new target at
        // the same address in memory could be mistaken for the old one.
        bool operator==(const Listener& other) const {
            return target == other.target && method == other.method &&
                   signature == other.signature && !IsInactive() && !other.IsInactive();
        }
        bool IsInactive() const { return isRemoved || life.Ended(); }

        void* target;
        std::array<std::byte, 2 * sizeof(void*)> method{};
        std::type_index signature;
        void (*call)();
        engine::Life life;
        bool isRemoved = false;
    };

    template <class Target, class Class, class... Args>
    static Listener MakeListener(Target* target, void (Class::*method)(Args...)) {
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
    void ForEachListener(EventId event, Function&& function) {
        const auto found = listeners_.find(event);
        if (found == listeners_.end()) return;
        std::vector<Listener>& listeners = found->second;
        const RunningDispatch running(*this, listeners);
        for (std::size_t i = listeners.size(); i-- > 0;) {
            const Listener& entry = listeners[i];
            if (entry.IsInactive()) continue;
            // Copies the listener, because the called function may register new listeners. This can
            // move the elements of the vector in memory.
            const Listener listener{entry.target, entry.method, entry.signature, entry.call, {}};
            function(listener);
        }
    }

    // Counts the dispatches that are running. While there are any, listeners are only marked as
    // removed. The last dispatch to end removes them from its list.
    struct RunningDispatch {
        RunningDispatch(EventDispatcher& dispatcher, std::vector<Listener>& listeners)
            : dispatcher(dispatcher), listeners(listeners) {
            ++dispatcher.runningDispatches_;
        }
        ~RunningDispatch() {
            if (--dispatcher.runningDispatches_ == 0) RemoveInactive(listeners);
        }
        EventDispatcher& dispatcher;
        std::vector<Listener>& listeners;
    };

    void Register(EventId event, Listener listener, bool allowDuplicates);
    void Unregister(EventId event, const Listener& listener);
    static void RemoveInactive(std::vector<Listener>& listeners);

    // The listeners of each event, in the order of registration. Empty lists are kept, because
    // panels often register for the same events again.
    std::unordered_map<EventId, std::vector<Listener>> listeners_;
    int runningDispatches_ = 0;
};

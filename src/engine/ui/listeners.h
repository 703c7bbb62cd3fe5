// The listeners of a UI event, such as a click. They are called like those of a Signal, but if one
// throws an exception, this is logged and the others are still called.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/tasks/log.h"

namespace engine {

template <class... Args>
class Listeners {
  public:
    using Handler = std::function<void(Args...)>;

    // Takes the component that has this event. Log lines about exceptions name its object.
    explicit Listeners(const Component& owner) : owner_(owner) {}

    void Add(const Life& owner, Handler handler) { signal_.Add(owner, Guard(std::move(handler))); }
    Subscription Add(Handler handler) { return signal_.Add(Guard(std::move(handler))); }
    void RemoveAll() { signal_.Clear(); }
    bool Empty() const { return signal_.Empty(); }
    void Call(Args... args) const { signal_.Call(args...); }

  private:
    Handler Guard(Handler handler) const {
        return [handler = std::move(handler), &owner = owner_](Args... args) {
            CallAndLogErrors("UI", owner.Object().Name(), [&] { handler(args...); });
        };
    }

    const Component& owner_;
    Signal<Args...> signal_;
};

}  // namespace engine

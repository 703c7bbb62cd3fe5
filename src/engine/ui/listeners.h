// Listeners of the UI, such as those of a click. They are called as a Signal calls them, and the
// failure of one is logged and reaches no other.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/tasks/log.h"

namespace engine {

template <class... Args>
class Listeners {
  public:
    using Handler = std::function<void(Args...)>;

    // The component that has them: the log names its node when one fails.
    explicit Listeners(const Component& owner) : owner_(owner) {}

    void Add(const Life& owner, Handler handler) { signal_.Add(owner, Guard(std::move(handler))); }
    Subscription Add(Handler handler) { return signal_.Add(Guard(std::move(handler))); }
    void RemoveAll() { signal_.Clear(); }
    bool Empty() const { return signal_.Empty(); }
    void Call(Args... args) const { signal_.Call(args...); }

  private:
    Handler Guard(Handler handler) const {
        return [handler = std::move(handler), &owner = owner_](Args... args) {
            Guarded("UI", owner.Object().Name(), [&] { handler(args...); });
        };
    }

    const Component& owner_;
    Signal<Args...> signal_;
};

}  // namespace engine

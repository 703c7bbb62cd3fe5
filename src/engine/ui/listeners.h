// Listeners of the UI, such as those of a click. They are called as a Signal calls them, and the
// failure of one is logged and reaches no other.
#pragma once

#include "engine/tasks/log.h"

namespace engine {

template <class... Args>
class Listeners {
  public:
    using Handler = std::function<void(Args...)>;

    void Add(const Life& owner, Handler handler) { signal_.Add(owner, Guard(std::move(handler))); }
    Subscription Add(Handler handler) { return signal_.Add(Guard(std::move(handler))); }
    void RemoveAll() { signal_.Clear(); }
    bool Empty() const { return signal_.Empty(); }
    void Call(Args... args) const { signal_.Call(args...); }

  private:
    static Handler Guard(Handler handler) {
        return [handler = std::move(handler)](Args... args) {
            Guarded("UI", "a listener", [&] { handler(args...); });
        };
    }

    Signal<Args...> signal_;
};

}  // namespace engine

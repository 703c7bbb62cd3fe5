#include "core/events/event_dispatcher.h"

#include <algorithm>

void EventDispatcher::Register(EventsDef event, Listener listener, bool repeated) {
    const std::size_t id = static_cast<std::size_t>(event);
    if (calls_ == 0) Sweep(id);
    std::vector<Listener>& listeners = table_[id];
    const auto isIt = [&](const Listener& other) { return !other.removed && other == listener; };
    if (repeated || std::none_of(listeners.begin(), listeners.end(), isIt))
        listeners.push_back(std::move(listener));
}

void EventDispatcher::Unregister(EventsDef event, const Listener& listener) {
    const std::size_t id = static_cast<std::size_t>(event);
    for (Listener& other : table_[id]) {
        if (other.removed || !(other == listener)) continue;
        other.removed = true;
        break;
    }
    if (calls_ == 0) Sweep(id);
}

bool EventDispatcher::HasListeners(EventsDef event) const {
    const auto& listeners = table_[static_cast<std::size_t>(event)];
    return std::any_of(listeners.begin(), listeners.end(), [](const Listener& listener) {
        return !listener.removed && !listener.life.Ended();
    });
}

void EventDispatcher::Sweep(std::size_t id) {
    std::erase_if(table_[id], [](const Listener& listener) {
        return listener.removed || listener.life.Ended();
    });
}

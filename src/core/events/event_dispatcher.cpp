#include "core/events/event_dispatcher.h"

#include <algorithm>

void EventDispatcher::Register(EventsDef event, Listener listener, bool repeated) {
    const std::size_t id = static_cast<std::size_t>(event);
    if (calls_ == 0) Sweep(id);
    std::vector<Listener>& listeners = table_[id];
    if (repeated || std::ranges::find(listeners, listener) == listeners.end())
        listeners.push_back(std::move(listener));
}

void EventDispatcher::Unregister(EventsDef event, const Listener& listener) {
    const std::size_t id = static_cast<std::size_t>(event);
    const auto found = std::ranges::find(table_[id], listener);
    if (found != table_[id].end()) found->removed = true;
    if (calls_ == 0) Sweep(id);
}

bool EventDispatcher::HasListeners(EventsDef event) const {
    const auto& listeners = table_[static_cast<std::size_t>(event)];
    return !std::ranges::all_of(listeners, &Listener::Silent);
}

void EventDispatcher::Sweep(std::size_t id) {
    std::erase_if(table_[id], [](const Listener& listener) { return listener.Silent(); });
}

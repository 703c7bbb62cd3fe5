#include "core/events/event_dispatcher.h"

#include <algorithm>

// All lists are included here, so that the compiler finds duplicate numbers.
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

void EventDispatcher::Register(EventId event, Listener listener, bool repeated) {
    std::vector<Listener>& listeners = table_[event];
    if (calls_ == 0) Sweep(listeners);
    if (repeated || std::ranges::find(listeners, listener) == listeners.end())
        listeners.push_back(std::move(listener));
}

void EventDispatcher::Unregister(EventId event, const Listener& listener) {
    std::vector<Listener>& listeners = table_[event];
    const auto found = std::ranges::find(listeners, listener);
    if (found != listeners.end()) found->removed = true;
    if (calls_ == 0) Sweep(listeners);
}

bool EventDispatcher::HasListeners(EventId event) const {
    const auto found = table_.find(event);
    return found != table_.end() && !std::ranges::all_of(found->second, &Listener::Silent);
}

void EventDispatcher::Sweep(std::vector<Listener>& listeners) {
    std::erase_if(listeners, [](const Listener& listener) { return listener.Silent(); });
}

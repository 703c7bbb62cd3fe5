/*
 * Changes the listener lists without disturbing a running dispatch. Register() only appends, and
 * Unregister() only marks entries, while runningDispatches_ is above zero. Inactive entries are
 * erased when no dispatch of any event is running.
 */
#include "core/events/event_dispatcher.h"

#include <algorithm>

// Includes all lists of events, so that the compiler reports two events with the same number.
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

void EventDispatcher::Register(EventId event, Listener listener, bool allowDuplicates) {
    std::vector<Listener>& listeners = listeners_[event];
    // Erasing during a dispatch would shift the elements that ForEachListener() walks through by
    // index.
    if (runningDispatches_ == 0) RemoveInactive(listeners);
    if (allowDuplicates || std::ranges::find(listeners, listener) == listeners.end())
        listeners.push_back(std::move(listener));
}

void EventDispatcher::Unregister(EventId event, const Listener& listener) {
    std::vector<Listener>& listeners = listeners_[event];
    // Entries already marked never compare equal, so if a method is registered twice, each call
    // removes one registration, the oldest first.
    const auto found = std::ranges::find(listeners, listener);
    if (found != listeners.end()) found->isRemoved = true;
    if (runningDispatches_ == 0) RemoveInactive(listeners);
}

bool EventDispatcher::HasListeners(EventId event) const {
    const auto found = listeners_.find(event);
    // A list can hold only inactive entries, so its size alone does not answer this.
    return found != listeners_.end() && !std::ranges::all_of(found->second, &Listener::IsInactive);
}

void EventDispatcher::RemoveInactive(std::vector<Listener>& listeners) {
    std::erase_if(listeners, [](const Listener& listener) { return listener.IsInactive(); });
}

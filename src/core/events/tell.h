// Functions for the event bus of the game:
//
//   Tell(EventsDef::ON_STORY_FINISH, storyId);
//   Events().Register(EventsDef::ON_SHOP_BUY, this, &UIStore::OnBuy);  // in panels: Listen()
#pragma once

#include "core/app.h"
#include "core/events/event_dispatcher.h"

// A logout replaces the dispatcher, so do not store a reference to it.
inline EventDispatcher& Events() {
    return *App::Instance->globalDispatcher;
}

template <class... Signatures, class... Args>
void Tell(const Event<Signatures...>& event, const Args&... args) {
    Events().Dispatch(event, args...);
}

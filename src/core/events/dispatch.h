// Sends events through the game's event dispatcher, and gives access to it:
//
//   Dispatch(EventsDef::ON_STORY_FINISH, storyId);
//   Events().Register(EventsDef::ON_SHOP_BUY, this, &UIStore::OnBuy);  // in panels: Listen()
#pragma once

#include "core/app.h"
#include "core/events/event_dispatcher.h"

// Returns the game's event dispatcher. Do not store a reference to it: a logout replaces it.
inline EventDispatcher& Events() {
    return *App::Instance->globalDispatcher;
}

template <class... Signatures, class... Args>
void Dispatch(const Event<Signatures...>& event, const Args&... args) {
    Events().Dispatch(event, args...);
}

// The event bus of the whole game:
//
//   Tell(EventsDef::ON_STORY_FINISH, storyId);
//   Events().Register(EventsDef::ON_SHOP_BUY, this, &UIStore::OnBuy);   // panels: Listen
#pragma once

#include "core/app.h"
#include "core/events/event_dispatcher.h"

// A logout replaces it, so nobody keeps it longer than a call.
inline EventDispatcher& Events() {
    return *App::Instance->globalDispatcher;
}

template <class... Shapes, class... Args>
void Tell(const Event<Shapes...>& event, const Args&... args) {
    Events().Dispatch(event, args...);
}

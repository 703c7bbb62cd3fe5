// Access to the entry screen and the loading screen. Panels and logins use this interface; the code
// that creates the first scene implements it.
#pragma once

#include "core/pluggable.h"
#include "engine/tasks/life.h"

class GameEntry : public Pluggable<GameEntry> {
  public:
    virtual ~GameEntry() = default;

    // Opens the entry screen if it is not open yet.
    virtual void CreateUIAppEntry() {}
    virtual void CreateUIMiniAppEntry() {}
    // Called after a login. Replaces the entry screen with the loading screen.
    virtual void EnterLoading() {}

    engine::Signal<> onReturn;  // sent after a logout, when all services have been replaced
};

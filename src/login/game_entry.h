// Opens the entry screen, where the player logs in, and the loading screen. The class StartUp
// implements this interface.
#pragma once

#include "core/pluggable.h"
#include "engine/tasks/life.h"

class GameEntry : public Pluggable<GameEntry> {
  public:
    virtual ~GameEntry() = default;

    // Opens the entry screen, where the player logs in, if it is not open yet.
    virtual void CreateUIAppEntry() {}
    virtual void CreateUIMiniAppEntry() {}
    // Called after a login. Replaces the entry screen with the loading screen.
    virtual void EnterLoading() {}

    engine::Signal<> onReturn;  // sent after a logout, when all services have been replaced
};

// Where the player enters the game, and what is shown while it loads. Panels and logins ask for it;
// whoever builds the first scene answers.
#pragma once

#include "core/asked_of.h"
#include "engine/tasks/life.h"

class GameEntry : public AskedOf<GameEntry> {
  public:
    virtual ~GameEntry() = default;

    // The entry screen, unless it is there already.
    virtual void CreateUIAppEntry() {}
    virtual void CreateUIMiniAppEntry() {}
    // Somebody has logged in: in place of the entry screen, the game loads.
    virtual void EnterLoading() {}

    engine::Signal<> onReturn;  // a logout has led back here; all services are new
};

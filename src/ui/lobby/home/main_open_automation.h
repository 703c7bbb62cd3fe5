// Opens panels automatically on the lobby's home page, one after another: a story, newly unlocked
// features and the daily sign-in. Starts the first match of a new player.
#pragma once

#include "engine/tasks/life.h"

class MainOpenAutomation : public engine::Owner {
  public:
    void OnRegister();
    void OnOpen() { OnLoop(); }

  private:
    void OnLoop();

    // Each of these functions opens a panel or starts a match if it is time for it. Returns whether
    // it did.
    bool CheckStory();
    bool CheckUnlockFunction();
    bool CheckSignIn();
    bool CheckLvGuide();

    bool isEnterBattleReq_ = false;
};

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

    // Each of these functions checks one reason to open a panel or to start a match. Returns
    // whether the function has done so.
    bool CheckStory();
    bool CheckUnlockFunction();
    bool CheckSignIn();
    bool CheckLvGuide();

    bool isEnterBattleReq_ = false;
};

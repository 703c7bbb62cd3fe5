// What opens by itself on the home of the lobby, one thing after the other: a story, what is new to
// the player, the daily reward, and for somebody who has never played his first match.
#pragma once

#include "engine/tasks/life.h"

class MainOpenAutomation : public engine::Owner {
  public:
    void OnRegister();
    void OnOpen() { OnLoop(); }

  private:
    void OnLoop();

    // Whether it opened something.
    bool CheckStory();
    bool CheckUnlockFunction();
    bool CheckSignIn();
    bool CheckLvGuide();

    bool isEnterBattleReq_ = false;
};

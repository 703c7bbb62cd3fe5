// Shows the drinks that the player's character takes during a match. This class collects the drinks
// of a rally. Before the next serve, it pauses the match and lets DrinkScene show them. When
// ON_DRINK_VIEW_LOGIC_END is sent, the match continues.
#pragma once

#include "match_view/breaks/battle_view_logic.h"
#include "match_view/breaks/game_drink_helper.h"

class Actor;

class DrinkSkillViewLogic : public BattleViewLogicBase {
  public:
    void OnInit(BattleViewLogic& battleViewLogic) override;

    std::vector<DrinkSkillInfo> drinkSkillInfos;  // the drinks since the last scene, in order

  private:
    void RegisterSkillEvent();
    void OnDrinkSkill(Actor* actor, int skillId, int leftNum);
    void OnReadyFromSingleFinish();
    void OnDrinkEnd();
    void OnBattleEnd();
};

// Shows what the player drinks. The drinks of a rally are collected. Before the next serve, the
// match pauses for a short scene in which they take effect. It ends with ON_DRINK_VIEW_LOGIC_END.
#pragma once

#include "match_view/breaks/battle_view_logic.h"
#include "match_view/breaks/game_drink_helper.h"

class Actor;

class DrinkSkillViewLogic : public BattleViewLogicBase {
  public:
    void OnInit(BattleViewLogic& battleViewLogic) override;

    std::vector<DrinkSkillInfo> drinkSkillInfos;  // in the order of drinking

  private:
    void RegisterSkillEvent();
    void OnDrinkSkill(Actor* actor, int skillId, int leftNum);
    void OnReadyFromSingleFinish();
    void OnDrinkEnd();
    void OnBattleEnd();
};

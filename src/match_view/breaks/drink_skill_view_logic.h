// Shows that the player drinks: what he takes in a rally is collected, and before the next serve
// the match stands still for a short scene, which lets it do good and ends with
// ON_DRINK_VIEW_LOGIC_END.
#pragma once

#include "match_view/breaks/battle_view_logic.h"
#include "match_view/breaks/game_drink_helper.h"

class Actor;

class DrinkSkillViewLogic : public BattleViewLogicBase {
  public:
    void OnInit(BattleViewLogic& battleViewLogic) override;

    std::vector<DrinkSkillInfo> drinkSkillInfos;  // in the order in which they were taken

  private:
    void RegisterSkillEvent();
    void OnDrinkSkill(Actor* actor, int skillId, int leftNum);
    void OnReadyFromSingleFinish();
    void OnDrinkEnd();
    void OnBattleEnd();
};

/*
 * Registers the camera part and the drink part, each keyed by its class.
 */
#include "match_view/breaks/battle_view_logic.h"

#include "match_view/breaks/drink_skill_view_logic.h"
#include "match_view/breaks/feature_camera.h"

void BattleViewLogic::InitLogic() {
    AddViewLogic<FeatureCameraLogic>();
    AddViewLogic<DrinkSkillViewLogic>();
}

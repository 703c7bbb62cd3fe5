/*
 * Supplies the fixed camera pose for the drinking scene and picks a player's animation by
 * searching the list of drinks for that player's id.
 */
#include "match_view/breaks/game_drink_helper.h"

#include "match/tuning/animation_config.h"

GameDrinkHelper::CameraPose GameDrinkHelper::GetDrinkFeatureCameraInfo() {
    return {{-2.1f, 0.8f, 3}, engine::Quaternion::FromEuler({-8.6f, 143, 0}), 20};
}

bool GameDrinkHelper::HasDrinkSkill(const std::vector<DrinkSkillInfo>& drinks,
                                    const ActorInfo& actor) {
    return std::ranges::any_of(
        drinks, [&](const DrinkSkillInfo& drink) { return drink.actorInfo.id == actor.id; });
}

// The result refers to a string inside `names`, so it must not be used after `names` is gone.
const std::string& GameDrinkHelper::GetDrinkViewAnimationStr(
    const std::vector<DrinkSkillInfo>& drinks, const ActorInfo& actor,
    const RVAnimationConfig& names) {
    return HasDrinkSkill(drinks, actor) ? names.config.drink : names.config.wipeSweat;
}

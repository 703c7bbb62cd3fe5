/*
 * Leaves the match in two steps. The HUD, the character and the environment are switched at once,
 * while the battle scene is unloaded in the callback of UIBottomMenu::Open(), which runs `next`
 * last.
 */
#include "ui/match/back_to_lobby.h"

#include "core/app.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/studio/scene_environment_system.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

void BackToLobby(std::function<void()> next) {
    UIGameTips::Close();  // closes the HUD, if no result panel has done so
    CharacterStage::Current().EnterGame(false, false);
    if (const auto& environment = App::Instance->sceneEnvironmentSystem)
        environment->ApplyEnvironmentForPage(SceneEnvironmentType::Main);
    UIBottomMenu::Open([next = std::move(next)] {
        // Without a game scene there is nothing to unload, and the lobby opens all the same.
        if (RVGameScene* scene = RVGameScene::GetInstance()) {
            scene->GetMapLoader()->UnloadBattleScene();
            scene->GetMapLoader()->ChangeDefaultScene();
        }
        UIBottomMenu::OnClickGameTab();
        CharacterStage::Current().Play(StageClip::Idle);
        if (next) next();
    });
}

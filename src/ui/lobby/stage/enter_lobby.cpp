#include "ui/lobby/stage/enter_lobby.h"

#include "engine/tasks/wait.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "ui/framework/ui_mgr.h"
#include "ui/lobby/stage/ui_rt_panel.h"
#include "ui/panels/lobby.h"

engine::Task<> BuildLobbyStage() {
    co_await engine::WaitUntil([] { return RVGameScene::GetInstance() != nullptr; });
    const engine::CompletionSource<bool> backdrop, character;
    MapLoader& maps = *RVGameScene::GetInstance()->GetMapLoader();
    maps.AddLoadFinish([backdrop] { backdrop.SetResult(true); });
    maps.StartLoad();
    UIRTPanel::Create([character] { character.SetResult(true); });
    co_await backdrop.Wait();
    co_await character.Wait();
    UIMgr::SetBackground(false);
    CharacterStage::Current().ShowCamera(ShowCameraLookatType::Main);
    CharacterStage::Current().EnterGame(false, true);
}

engine::Task<> EnterLobby() {
    co_await BuildLobbyStage();
    UIBottomMenu::Open();
}

/*
 * Builds the lobby step by step: the match view and its map, the character's stage, a short wait
 * for the clothes, then the camera and the menu. If the match view can't be loaded, the exception
 * ends the whole sequence before the menu opens. A stage that can't be created does not stop it.
 */
#include "ui/lobby/stage/enter_lobby.h"

#include "engine/tasks/wait.h"
#include "match_view/maps/map_loader.h"
#include "match_view/play/prepare_match.h"
#include "match_view/scene/rv_game_scene.h"
#include "ui/framework/ui_mgr.h"
#include "ui/lobby/stage/ui_rt_panel.h"
#include "ui/panels/lobby.h"

engine::Task<> LoadLobbyBackdrop() {
    const engine::Task<bool> view = LoadMatchView();
    if (!co_await view)
        throw std::runtime_error("AssetRaw/Prefabs/Map/RVGameView.prefab could not be loaded");
    const engine::CompletionSource<bool> loaded;
    MapLoader& maps = *RVGameScene::GetInstance()->GetMapLoader();
    // Registered before StartLoad(), so that the end of a very fast load is not missed.
    maps.AddLoadFinish([loaded] { loaded.SetResult(true); });
    maps.StartLoad();
    co_await loaded.Wait();
}

engine::Task<> WaitUntilDressed() {
    constexpr int Timeout = 1000;
    engine::Task<> dressed = engine::WaitUntil([] {
        const UIRTPanel* const stage = UIRTPanel::GetInstance();
        return !stage || stage->IsDressed();
    });
    co_await engine::FinishedWithin(dressed, Timeout, engine::TimeKind::Unscaled);
}

engine::Task<> BuildLobbyStage() {
    const engine::Task<> backdrop = LoadLobbyBackdrop();
    const engine::CompletionSource<bool> character;
    UIRTPanel::Create([character] { character.SetResult(true); });
    co_await backdrop;
    co_await character.Wait();
    const engine::Task<> dressed = WaitUntilDressed();
    co_await dressed;
    UIMgr::SetBackground(false);
    CharacterStage::Current().ShowCamera(ShowCameraLookatType::Main);
    // Forced, because a new stage already counts as outside a match and would otherwise ignore the
    // call.
    CharacterStage::Current().EnterGame(false, true);
}

engine::Task<> EnterLobby() {
    co_await BuildLobbyStage();
    UIBottomMenu::Open();
}

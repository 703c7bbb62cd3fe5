/*
 * Brings a match to the point where it can start, in coroutines whose steps wait for one another.
 * The shared scene comes first, because the map loader belongs to it; then the map, whose audience
 * is seated by a callback; then the data of both players, the preloading of the match and the wait
 * for both actor views. A step that fails ends the chain with a text for the caller.
 */
#include "match_view/play/prepare_match.h"

#include "config/tables/level_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/rank_score.h"
#include "core/app.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/random.h"
#include "engine/tasks/wait.h"
#include "match/battle_manager.h"
#include "match/match_content.h"
#include "match_view/cameras/virtual_camera_manager.h"
#include "match_view/load_asset.h"
#include "match_view/maps/map_loader.h"
#include "match_view/match_presenter.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"

namespace {

constexpr int FirstRacket = 30001, PlayerLikeRobot = 1002;
constexpr double LoadingTimeout = 30;  // seconds

// The audience of a match, as row ids of the tables AudienceDistribution and AudienceBubbles.
// Floors of the tower and challenges of the club's president have no audience.
struct Crowd {
    int distribution = 0, bubbles = 0;
};

// Returns nothing if the mode has no audience or a table row is missing. A level without a row
// falls through to the null rank below.
std::optional<Crowd> CrowdOf(const MatchPlan& plan) {
    if (plan.mode == MatchMode::Level)
        if (const Configs::LevelConf* level = LevelConfManager::Get(plan.id))
            return Crowd{level->AudienceDistribution, level->AudienceBubbles};
    const Configs::NormalConstParameter* constants = NormalConstParameterManager::Get(1);
    if (!constants) return {};
    if (plan.mode == MatchMode::Training)
        return Crowd{constants->AudienceDistribution, constants->AudienceBubbles};
    const Configs::RankScore* rank =
        plan.mode == MatchMode::Duel ? RankScoreManager::Get(plan.id) : nullptr;
    if (!rank) return {};
    const int count = static_cast<int>(rank->SpectatorSection.size());
    // One entry of the rank's list is drawn at random, so two duels at the same rank can have
    // different audiences.
    return Crowd{rank->SpectatorSection[engine::Random::Range(0, count)],
                 constants->AudienceBubbles};
}

}  // namespace

engine::Task<bool> LoadMatchView() {
    if (RVGameScene::GetInstance()) co_return true;
    const engine::CompletionSource<> loaded;
    const auto show = [loaded](const auto& view) {
        // Two loads can overlap, because BuildMatchStage does not wait for its own. The first to
        // arrive creates the scene, and the later one finds it set and adds no second.
        App& app = *App::Instance;
        if (view && !app.rvGameScene) app.rvGameScene = &view->Instantiate();
        loaded.SetResult();
    };
    LoadAsset<engine::ViewTemplate>(App::Instance, "AssetRaw/Prefabs/Map/RVGameView.prefab", show);
    const engine::Task<> waiting = loaded.Wait();
    co_await waiting;
    // The callback ends the wait after a failed load too, so only the existence of the scene tells
    // success.
    co_return RVGameScene::GetInstance() != nullptr;
}

void BuildMatchStage() {
    VirtualCameraManager::Create();
    engine::Detach(LoadMatchView(), "LoadMatchView");
}

engine::Task<std::string> PrepareMatch(MatchPresenter& presenter, MatchMode mode, int id,
                                       std::string map) {
    const std::optional<MatchPlan> plan = PlanMatch(mode, id);
    if (!plan) co_return fmt::format("there is no {} {}", NameOf(mode), id);
    co_return co_await PrepareMatch(presenter, *plan, MakeOpponent(*plan), std::move(map));
}

engine::Task<std::string> PrepareMatch(MatchPresenter& presenter, MatchPlan plan, ActorInfo rival,
                                       std::string map) {
    const engine::Task<bool> view = LoadMatchView();
    if (!co_await view) co_return "AssetRaw/Prefabs/Map/RVGameView.prefab could not be loaded";
    MapLoader* const maps = RVGameScene::GetInstance()->GetMapLoader();
    // The crowd is worked out here, once, and kept in the callback. The scene is looked up again
    // when the callback runs, because it may be gone by then.
    const auto seatCrowd = [crowd = CrowdOf(plan)](const engine::SceneObject& sceneRoot) {
        const RVGameScene* const scene = RVGameScene::GetInstance();
        if (scene && crowd)
            scene->audienceRegionalManager->InitRegional(sceneRoot, crowd->distribution,
                                                         crowd->bubbles);
    };
    map.empty() ? maps->ChangeMatchScene(plan, seatCrowd) : maps->ChangeScene(map, seatCrowd);
    // A missing current scene means failure only after the loading has ended.
    co_await engine::WaitUntil([maps] { return !maps->Cache().IsLoading(); });
    if (!maps->Cache().CurScene())
        co_return "the map of the match could not be loaded: the log names its path";

    BattleManager& manager = BattleManager::GetInstance();
    manager.rivalInfo = std::move(rival);
    // If no player is logged in, for example in a developer tool, use the data of a robot.
    if (manager.GenMyInfo().id == 0) {
        // This replaces the whole record, so the nickname must be set after it.
        manager.myInfo = MakePlayer(PlayerLikeRobot);
        manager.myInfo.nickName = "匿名玩家";
    }
    // A racket that is already worn stays, because try_emplace only fills a missing entry.
    for (ActorInfo* info : {&manager.myInfo, &manager.rivalInfo})
        info->wearEquipDic.try_emplace(Configs::EquipPart::Racket, FirstRacket);
    if (!manager.PreloadGame(plan))
        co_return "the match settings are missing or invalid: the log names the error";
    const ActorViewMgr& players = presenter.View()->actorViewMgr;
    const auto areReady = [&] {
        return players.GetHomeView()->initFinish && players.GetAwayView()->initFinish;
    };
    // Stop waiting after a while, because an actor whose model is missing never gets ready.
    const double deadline = engine::Clock::UnscaledTime() + LoadingTimeout;
    co_await engine::WaitUntil(
        [&] { return areReady() || engine::Clock::UnscaledTime() > deadline; });
    // The wait also ends at the deadline, so readiness must be asked again.
    if (areReady()) co_return "";
    // If neither view is ready, only the player is named.
    const char* const missing = players.GetHomeView()->initFinish ? "opponent" : "player";
    // PreloadGame has already succeeded here, unlike at the earlier failures, so its match must be
    // given up.
    manager.ReleaseMatches();
    co_return fmt::format("the character model of the {} was not loaded within {} seconds", missing,
                          LoadingTimeout);
}

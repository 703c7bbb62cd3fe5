/*
 * Brings up the app, the scene, a map and two players without the game's menus, then starts a
 * match that the caller moves on with engine steps. Start works in a fixed order, and a step that
 * fails ends it with a text that says why. Loading takes frames, so WaitFor steps the engine with
 * no time passing until the result is there. While the object lives it is the listener of
 * BattleManager, whose logic frames OnLogicFrame answers with the commands of autoPlayer_.
 */
#include "match_view/headless/watched_match.h"

#include "config/config_mgr.h"
#include "core/app.h"
#include "core/timers/timer_system.h"
#include "engine/files/files.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"
#include "match/battle_manager.h"
#include "match/headless/match_content.h"
#include "match/rally/game_logic.h"
#include "match_view/actors/actor_view.h"
#include "match_view/cameras/virtual_camera_controller.h"
#include "match_view/cameras/virtual_camera_manager.h"
#include "match_view/load_asset.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"

using engine::SceneObject;

namespace {

constexpr int FirstRacket = 30001, PlayerLikeRobot = 1002;

void StartApp() {
    // The app outlives a WatchedMatch, so a later one finds it wired already.
    if (App::Instance) return;
    engine::FinishWorkEveryFrame(true);  // each run is the same
    AssetsManager::InitApp();
    App::Wire({[](App& app) { app.timerSystem = std::make_shared<TimerSystem>(); }, [](App&) {},
               [](App& app) {
                   // The order within a frame is timers, then the battle, then the assets. The
                   // logic that needs fixed steps has its own callback below.
                   if (app.timerSystem) app.timerSystem->Tick();
                   BattleManager::GetInstance().OnFrame(engine::Clock::DeltaTime());
                   AssetsManager::Update();
               },
               [](App&) {
                   BattleManager::GetInstance().OnPhysicsStep(engine::Clock::FixedDeltaTime());
               }});
    SceneObject::Create("App").AddComponent<App>().OnApplicationBasicInitComplete();
}

// What the game's start puts into its first scene.
void BuildScene() {
    // The scene also stays for the next Start, which then only changes the map.
    if (RVGameScene::GetInstance()) return;
    VirtualCameraManager::Create();
    LoadAsset<engine::ViewTemplate>(App::Instance, "AssetRaw/Prefabs/Map/RVGameView.prefab",
                                    [](const auto& view) {
                                        // If the prefab is missing, nothing is created here, and
                                        // Start notices it when its wait for RVGameScene runs out.
                                        if (view) view->Instantiate();
                                    });
}

// Time stands still meanwhile.
bool WaitFor(const std::function<bool()>& isThere) {
    // The condition is tested before each step, so something already there costs no frame. The
    // test after the loop still counts what the 1000th step brought.
    for (int frame = 0; frame < 1000 && !isThere(); ++frame) engine::Step(0);
    return isThere();
}

}  // namespace

WatchedMatch::WatchedMatch() {
    StartApp();
    BattleManager::GetInstance().SetListener(this);
}

WatchedMatch::~WatchedMatch() {
    BattleManager::GetInstance().SetListener(nullptr);
}

std::string WatchedMatch::Start(int id, const std::string& map) {
    if (!ConfigMgr::GetInstance().configInited)
        if (std::string error = LoadContent(); !error.empty()) return error;
    // Planned before the scene is built, so that an unknown number fails without loading a map.
    const std::optional<MatchPlan> plan = PlanMatch(mode, id);
    if (!plan) return fmt::format("there is no {} {}", NameOf(mode), id);
    BuildScene();
    if (!WaitFor([] { return RVGameScene::GetInstance(); })) return "there is no RVGameView.prefab";
    MapLoader* const maps = RVGameScene::GetInstance()->GetMapLoader();
    map.empty() ? maps->ChangeMatchScene(*plan) : maps->ChangeScene(map);
    if (!WaitFor([&] { return maps->Cache().CurScene(); })) return "there is no such map";

    BattleManager& manager = BattleManager::GetInstance();
    manager.rivalInfo = MakeOpponent(*plan, *this);
    manager.myInfo = MakePlayer(PlayerLikeRobot);
    // try_emplace only fills a gap: a racket that the player or the opponent already has is kept.
    for (ActorInfo* info : {&manager.myInfo, &manager.rivalInfo})
        info->wearEquipDic.try_emplace(Configs::EquipPart::Racket, FirstRacket);
    // Each Start makes a new player from the seed, so nothing carries over from the last match. It
    // must exist before StartGame, because OnLogicFrame uses it without a test.
    autoPlayer_.emplace(seed);
    if (!manager.PreloadGame(*plan)) return "the match cannot be prepared";
    const ActorViewMgr& players = View()->actorViewMgr;
    // Both views finish over several frames, and the match must not begin before they can be seen.
    if (!WaitFor(
            [&] { return players.GetHomeView()->initFinish && players.GetAwayView()->initFinish; }))
        return "the players cannot be shown";
    manager.StartGame();
    return {};
}

bool WatchedMatch::IsOver() const {
    return !BattleManager::GetInstance().isInBattle;
}

void WatchedMatch::OnLogicFrame(const RVGameLogic& logic, int frame) {
    if (!isAutoPlayed || logic.IsInitState()) return;
    // Think may return nothing, and then the player's side does nothing in this frame.
    if (const auto command = autoPlayer_->Think(logic, frame))
        command->Apply(BattleManager::GetInstance());
}

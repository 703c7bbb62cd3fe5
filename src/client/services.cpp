/*
 * Starts the game and holds the table that drives its services. StartGame() registers the table
 * before it creates the App object; the rows then work on members of App, on singletons and on
 * engine parts. Because each kind of function runs from top to bottom, the place of a row decides
 * what already exists when its service is created and what has already ended when its own end
 * comes at a logout. The config tables load beside all this: StartConfig() sets the callbacks, and
 * Init() of the ConfigMgr comes last.
 */
#include "client/services.h"

#include <malloc.h>

#include "assets/assets_manager.h"
#include "client/account_dialogs.h"
#include "client/after_match.h"
#include "client/game_init_flow.h"
#include "client/loading_screen.h"
#include "client/network_messages.h"
#include "config/config_mgr.h"
#include "core/analytics_reports.h"
#include "core/audio/audio_manager.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/pools/object_pool.h"
#include "core/red_dots/red_point_module.h"
#include "core/services.h"
#include "core/texts/tr.h"
#include "core/timers/time_mgr.h"
#include "core/timers/timer_system.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "core/utils/ui_const.h"
#include "data/match/match_starter.h"
#include "data/match/player_facts_from_data.h"
#include "data/player_datas.h"
#include "engine/device/application.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/wait.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "guide/lessons/lv_guide_util.h"
#include "guide/lobby/lobby_guides.h"
#include "login/http_req.h"
#include "match/battle_manager.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "net/network_system.h"
#include "ui/framework/controls/ui_pop_tips_mgr.h"
#include "ui/framework/studio/camera_model_system.h"
#include "ui/framework/studio/scene_environment_system.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_queue_module.h"
#include "ui/lobby/home/lobby_jumps.h"
#include "ui/lobby/stage/ui_rt_panel.h"

using engine::Clock;
using engine::Engine;

namespace {

// Clears the data of the player who has logged out.
void ClearLogin(App& app) {
    // These four are emptied in one loop over their addresses, so a further secret of type
    // std::string only has to be added to this list.
    for (std::string* secret : {&app.accountCode, &app.loginToken, &app.token, &app.wsUrl})
        secret->clear();
    app.openID.clear();
    app.aId = app.sid = 0;
    app.isNewPlayer = app.isMaintenance = false;
    // The label is optional, so a logout without it skips this step. An object that is set must
    // carry a Text component, because the result of Get() is used without a check.
    if (app.useInfo) app.useInfo->Get<engine::Text>()->text.clear();
}

// Hands the table to the base class as a span. The table is static and constexpr, so the span
// stays valid for the whole run. The lambdas capture nothing and get the App as an argument
// instead. A row leaves out the functions that its service does not need.
class GameServices : public Services {
    std::span<const Service> Table() const override { return GameTable; }

    // The services of the game. The functions `make`, `tick`, `step` and `end` are called from top
    // to bottom; core/services.h explains them.
    static constexpr Service GameTable[] = {
        {.name = "AccountDialogs",
         .make = [](App& app) { Engine::Part<AccountDialogs>().Listen(*app.globalDispatcher); }},
        {.name = "NetworkMessages",
         .make = [](App&) { NetworkScreen::Use(&Engine::Part<NetworkMessages>()); }},
        {.name = "AfterMatch",
         .tick = [](App&) { AfterMatch::Tick(); },
         .end = [](App&) { AfterMatch::Clear(); }},
        {.name = "LoadingScreen",
         .make = [](App&) { MapLoadingScreen::Use(&Engine::Part<LoadingScreen>()); },
         .end = [](App&) { Engine::Part<LoadingScreen>().CloseLoading(); }},
        {.name = "GameInitFlow", .end = [](App&) { GameInitFlow::Instance().Cancel(); }},
        {.name = "HttpReq", .make = Make<&App::httpReq>},
        {.name = "AudioManager",
         .make =
             [](App& app) {
                 // Make fills app.audioManager, which the next line uses, so the two calls can't
                 // change places. The same holds for the other rows below that call Make inside a
                 // lambda.
                 Make<&App::audioManager>(app);
                 app.audioManager->Init();
             },
         .tick = Call<&App::audioManager, &AudioManager::Tick>},
        {.name = "TimerSystem",
         .make = Make<&App::timerSystem>,
         .tick = Call<&App::timerSystem, &TimerSystem::Tick>,
         .end = Call<&App::timerSystem, &TimerSystem::Destroy>},
        {.name = "SceneEnvironmentSystem", .make = Make<&App::sceneEnvironmentSystem>},
        {.name = "CameraModelSystem",
         .make =
             [](App& app) {
                 // The system needs a second step after its creation, so the row can't name Make
                 // directly as the one for SceneEnvironmentSystem does.
                 Make<&App::cameraModelSystem>(app);
                 app.cameraModelSystem->Initialize();
             }},
        {.name = "RedPointModule",
         .make =
             [](App& app) {
                 // OnInit() gets a reference to the dispatcher, so app.globalDispatcher must be
                 // set before the `make` functions run. The rows for AccountDialogs and LobbyJumps
                 // depend on this too.
                 Make<&App::redPointModule>(app);
                 app.redPointModule->OnInit(*app.globalDispatcher);
             }},
        {.name = "TimeMgr",
         .make = Make<&App::timeMgr>,
         .tick = Call<&App::timeMgr, &TimeMgr::OnUpdate>,
         .end = Call<&App::timeMgr, &TimeMgr::RemoveAllTimer>},
        {.name = "NetworkSystem",  // has no `make`: NetworkConnect() creates it during the login
         .tick = Call<&App::networkSystem, &NetworkSystem::Update>,
         .end = Call<&App::networkSystem, &NetworkSystem::Dispose>},
        {.name = "LobbyGuides",
         .make = [](App&) { LobbyGuides::GetInstance().Init(); },
         .tick = [](App&) { LobbyGuides::GetInstance().OnFrame(); },
         .end = [](App&) { LobbyGuides::GetInstance().ClearData(); }},
        {.name = "LobbyJumps",
         .make = [](App& app) { Engine::Part<LobbyJumps>().Listen(*app.globalDispatcher); }},
        {.name = "PlayerDatas",
         .make =
             [](App&) {
                 // Initialises the data before the reports get its address, so that they can't
                 // read it half prepared. They get only a pointer, so this object must stay alive
                 // as long as they use it.
                 PlayerDatas& datas = Datas();
                 datas.Init();
                 AnalyticsReports::Use(&datas);
             },
         .tick = [](App&) { Datas().Tick(); }},
        {.name = "MatchStarter", .end = [](App&) { MatchStarter::Current().Cancel(); }},
        {.name = "PlayerFactsFromData",
         .make = [](App&) { PlayerFacts::Use(&Engine::Part<PlayerFactsFromData>()); }},
        {.name = "MatchGuide", .make = [](App&) { MatchGuide::Use(&Engine::Part<LvGuideUtil>()); }},
        {.name = "BattleManager",
         .tick = [](App&) { BattleManager::GetInstance().OnFrame(Clock::DeltaTime()); },
         .step = [](App&) { BattleManager::GetInstance().OnPhysicsStep(Clock::FixedDeltaTime()); },
         .end = [](App&) { BattleManager::GetInstance().OnLogout(); }},
        // Unloads the scene of a match during the logout. Later, this would also destroy objects
        // that the next login has created.
        {.name = "MapLoader",
         .end =
             [](App&) {
                 // GetInstance() returns null while there is no match scene. A logout at such a
                 // time has nothing to unload.
                 if (RVGameScene* const scene = RVGameScene::GetInstance())
                     scene->GetMapLoader()->UnloadBattleScene();
             }},
        {.name = "UIMgr", .end = [](App&) { UIMgr::CloseAll(); }},
        {.name = "UIRTPanel",  // has no `make`: the lobby creates it
         .end =
             [](App&) {
                 // Destroys the scene object that carries the panel, not only the panel. If the
                 // lobby has not created it, there is nothing to do.
                 if (UIRTPanel* const stage = UIRTPanel::GetInstance()) stage->Object().Destroy();
             }},
        {.name = "UIQueueModule",
         .make = Make<&App::uiQueueModule>,
         .end = Call<&App::uiQueueModule, &UIQueueModule::ClearQueue>},
        {.name = "UIPopTipsMgr", .tick = [](App&) { UIPopTipsMgr::Update(); }},
        {.name = "ConfigMgr", .tick = [](App&) { ConfigMgr::GetInstance().Update(); }},
        {.name = "AssetsManager", .tick = [](App&) { AssetsManager::Update(); }},
        {.name = "Login", .end = ClearLogin},
        {.name = "Input",
         .tick =
             [](App& app) {
                 // Asks whether the button went down, not whether it is held, so that a long press
                 // does not send the event again in each frame.
                 if (engine::Input::MouseWentDown())
                     app.globalDispatcher->Dispatch(EventsDef::ON_CLICK_ANY);
             },
         .end = [](App&) { InputUtils::Reset(); }},
        {.name = "PauseUtils", .end = [](App&) { PauseUtils::Reset(); }},
    };
};

// Must run before Init() of the ConfigMgr: the source of the texts has to be known when the
// loading starts, and a callback that is added after the end of the loading could miss it.
void StartConfig() {
    ConfigMgr& config = ConfigMgr::GetInstance();
    config.loadText = ConfigMgr::FromPackage;
    // Adds and selects the Chinese texts before it sends the event, so that listeners can already
    // use them. The callback is bound to the life of the ConfigMgr itself and therefore lasts as
    // long as the object that calls it.
    config.onFinish.Add(config.GetLife(), [] {
        TR::Add(UIConst::CONFIG_ROOT + "/xml/UI.xml", TR::CN);
        TR::SetCurrent(TR::CN);
        Dispatch(EventsDef::ON_CONFIG_INIT_FINISH);
    });
    config.onFail.Add(config.GetLife(), engine::Application::Quit);
    // Creates the BattleManager before the tables are loaded, so that it loads the settings of
    // matches at the same time.
    BattleManager::GetInstance();
}

// Returns freed memory to the system. By default, the C library soon begins to keep it.
engine::Task<> ReturnFreedMemory() {
    // Returns images from 256 KB as soon as they are freed.
    mallopt(M_MMAP_THRESHOLD, 1 << 18);
    // Lets the top of the heap keep up to 8 MB (8 << 20 bytes) of free memory before it is
    // returned. Setting these thresholds also stops glibc from raising them by itself when large
    // blocks are freed.
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
    // Returns everything else that lies between used memory. This takes about a millisecond.
    for (;;) {
        // Counts unscaled time, so that memory is also returned while the game is paused. The
        // pause comes first, so the first trim happens five seconds after the start.
        co_await engine::Delay(5000, engine::TimeKind::Unscaled);
        // The argument is the spare memory to leave at the top of the heap. With 0, as little as
        // possible stays there.
        malloc_trim(0);
    }
}

}  // namespace

App& client::StartGame() {
    // Detached because the loop never ends, so nothing could wait for it.
    engine::Detach(ReturnFreedMemory(), "returning freed memory");
    // Comes before the App component is added, so that the table is in place whenever App asks for
    // its services.
    Services::Use(&Engine::Part<GameServices>());
    AssetsManager::InitApp();
    StartConfig();
    World::Instance().AddSingleton<RuntimeCore::ObjectPool>();
    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    app.OnApplicationBasicInitComplete();
    // Comes last, so that the event about the finished tables can't be sent before the App object
    // exists.
    ConfigMgr::GetInstance().Init();
    return app;
}

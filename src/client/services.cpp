#include "client/services.h"

#include "assets/assets_manager.h"
#include "client/account_dialogs.h"
#include "config/config_mgr.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/event_dispatcher.h"
#include "core/pools/object_pool.h"
#include "core/red_dots/red_point_module.h"
#include "core/texts/tr.h"
#include "core/timers/time_mgr.h"
#include "core/timers/timer_system.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "core/utils/ui_const.h"
#include "engine/device/application.h"
#include "engine/engine.h"
#include "engine/files/preferences.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/ui/input.h"
#include "match/battle_manager.h"
#include "net/network_system.h"
#include "ui/framework/ui_mgr.h"

using engine::Clock;
using engine::Engine;

namespace {

struct Logouts {
    engine::Signal<> startedOver;
};

// At the start, and again after every logout.
void CreateServices(App& app) {
    Engine::Part<AccountDialogs>().Listen(*app.globalDispatcher);
    app.timerSystem = std::make_shared<TimerSystem>();
    app.redPointModule = std::make_shared<RedPointModule>();
    app.redPointModule->OnInit(*app.globalDispatcher);
    app.timeMgr = std::make_shared<TimeMgr>();
    app.audioManager = std::make_shared<AudioManager>();
    app.audioManager->Init();
    Engine::Part<Logouts>().startedOver.Call();
}

void EndServices(App& app) {
    UIMgr::CloseAll();
    if (app.timerSystem) app.timerSystem->Destroy();
    if (app.timeMgr) app.timeMgr->RemoveAllTimer();
    if (app.networkSystem) app.networkSystem->Dispose();
    BattleManager::GetInstance().OnLogout();
    InputUtils::Reset();
    PauseUtils::Reset();
}

// A failure of one service does not keep the others from running.
template <class Service, class... Args>
void Run(Service& service, void (Service::*step)(Args...), std::type_identity_t<Args>... args) {
    engine::Guarded("App", engine::TypeName(typeid(Service)), [&] { (service.*step)(args...); });
}
template <class Service>
void Run(const std::shared_ptr<Service>& service, void (Service::*step)()) {
    if (service) Run(*service, step);
}

void RunFrame(App& app) {
    Run(app.audioManager, &AudioManager::Tick);
    Run(app.timerSystem, &TimerSystem::Tick);
    Run(app.timeMgr, &TimeMgr::OnUpdate);
    Run(app.networkSystem, &NetworkSystem::Update);
    Run(BattleManager::GetInstance(), &BattleManager::OnFrame, Clock::DeltaTime());
    Run(ConfigMgr::GetInstance(), &ConfigMgr::Update);
    engine::Guarded("App", "AssetsManager", AssetsManager::Update);
    if (engine::Input::MouseWentDown()) app.globalDispatcher->Dispatch(EventsDef::ON_CLICK_ANY);
}

void RunPhysicsStep(App&) {
    Run(BattleManager::GetInstance(), &BattleManager::OnPhysicsStep, Clock::FixedDeltaTime());
}

void WireConfig() {
    ConfigMgr& config = ConfigMgr::GetInstance();
    config.loadText = [](const std::string& path, auto done, auto failed) {
        // Who reads a text keeps what it makes of it, not the text.
        AssetsManager::Unload(AssetsManager::LoadAsync(path, std::move(done), std::move(failed)));
    };
    config.getPreference = engine::Preferences::GetFloat;
    config.setPreference = engine::Preferences::SetFloat;
    config.onFinish.Add(config.GetLife(), [] {
        TR::Add(UIConst::CONFIG_ROOT + "/xml/UI.xml", TR::CN);
        TR::SetCurrent(TR::CN);
        App::Instance->globalDispatcher->Dispatch(EventsDef::ON_CONFIG_INIT_FINISH);
    });
    config.onFail.Add(config.GetLife(), engine::Application::Quit);
    BattleManager::GetInstance();  // loads its tuning beside the tables
}

}  // namespace

App& client::StartGame() {
    App::Wire({CreateServices, EndServices, RunFrame, RunPhysicsStep});
    AssetsManager::InitApp();
    WireConfig();
    World::Instance().AddSingleton<RuntimeCore::ObjectPool>();
    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    app.OnApplicationBasicInitComplete();
    ConfigMgr::GetInstance().Init();
    return app;
}

engine::Signal<>& client::StartedOver() {
    return Engine::Part<Logouts>().startedOver;
}

/*
 * Runs the start as a chain of coroutines that end with the StartUp object. Begin() starts the
 * splash screen and the wait for the network side by side. They meet again in isEndShowSplash of
 * App, which decides when the waiting mask may appear and when the entry screen may be created. A
 * step that fails ends, and the dialog of OfferRetry() starts the same step anew. EnterLoading()
 * finally replaces the entry screen with the loading screen.
 */
#include "client/start_up.h"

#include "assets/assets_manager.h"
#include "client/init_steps.h"
#include "core/app.h"
#include "core/settings/app_setting.h"
#include "core/settings/build_settings.h"
#include "engine/anim/tween_values.h"
#include "engine/device/application.h"
#include "engine/scene/template.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "engine/ui/canvas.h"
#include "login/game_service.h"
#include "login/isdk.h"
#include "login/login_helper.h"
#include "sdk/core/service_hosts.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

using engine::Application;
using engine::Log;

namespace {

// Works by timing alone: 100 ms invisible, 500 ms to fade in, 1200 ms fully visible and 500 ms to
// fade out, 2.3 seconds in all. Nothing waits for the tweens, so the delays must be changed
// together with Fade.
engine::Task<> ShowSplash() {
    App& app = *App::Instance;
    auto* const group = app.Splash->GetInChildren<engine::CanvasGroup>(true);
    constexpr float Fade = 0.5f;
    // InitBeforeLogin() and CreateEntry() wait for this flag, so it must become true at the end or
    // the entry screen never appears.
    app.isEndShowSplash = false;
    UIMgr::SetBackground(false);
    app.Splash->SetActive(true);
    group->alpha = 0;
    co_await engine::Delay(100);
    engine::TweenAlpha(group, 1, Fade);
    co_await engine::Delay(500 + 1200);
    engine::TweenAlpha(group, 0, Fade);
    co_await engine::Delay(500);
    app.isEndShowSplash = true;
    app.Splash->SetActive(false);
    UIMgr::SetBackground(true);
}

void ShowWaiting(bool isWaiting) {
    UINetReqMask::SetIsShow(isWaiting);
    isWaiting ? UINetReqMask::Open() : UINetReqMask::Close();
}

// Waits up to 25 seconds for the network. Returns whether it can be reached.
engine::Task<bool> WaitForNetwork() {
    // Counting from 0 to 50 gives 51 checks. The last one comes after 50 pauses of 500 ms, which
    // are 25 seconds. The first comes at once, so a working network costs no delay.
    constexpr int MaxRetries = 50, Pause = 500;
    ShowWaiting(true);
    bool isReachable = false;
    for (int retries = 0; retries <= MaxRetries; ++retries) {
        isReachable = Application::InternetReachability() != engine::Reachability::None;
        if (isReachable) break;
        co_await engine::Delay(Pause);
    }
    ShowWaiting(false);
    co_return isReachable;
}

// Keeps its own copy, because the caller's result ends with its coroutine. The single fields are
// read elsewhere: StoryMatch, for example, takes a non-empty ppsUrl as a sign that a login may
// come.
void StoreSetting(const GameSetting& setting) {
    App& app = *App::Instance;
    app.gameSetting = std::make_shared<GameSetting>(setting);
    app.versionStr = setting.VersionText();
    app.ppsUrl = setting.serverHost;
    app.envVersion = setting.envVersion;
    app.bundleNumber = setting.versionName;
    Log::Info("App", "pps url = {} envVersion = {}", app.ppsUrl, app.envVersion);
}

}  // namespace

// Makes this object the one that users of GameEntry reach. The destructor resets the entry without
// checking who is registered, so only one StartUp may exist at a time.
StartUp::StartUp() {
    GameEntry::Use(this);
}
StartUp::~StartUp() {
    GameEntry::Use(nullptr);
}

void StartUp::UseServer(const std::string& address, const std::string& pages) {
    sdk::ServiceHosts::UseServer(address, pages);
    BuildSettings::UseServer(address, pages);
    // Called for its effect and not for its result: the next line needs m_appSetting to be set.
    // App::Instance must exist as well.
    LoginHelper::GetAppSetting();
    // InitBeforeLogin() fetches the settings from here, so UseServer() must be called before that
    // step. The path is appended as it is, so `address` should not end with a slash.
    App::Instance->m_appSetting->gameSettingUrl = address + "/game_setting.json";
}

void StartUp::Begin() {
    engine::Detach(ShowSplash(), "the splash", GetLife());
    engine::Detach(WaitForNetworkAuthorizationAndInit(), "the start", GetLife());
}

engine::Task<> StartUp::WaitForNetworkAuthorizationAndInit() {
    const engine::Task<bool> network = WaitForNetwork();
    if (!co_await network)
        co_return OfferRetry("网络不可用，请检查网络设置",
                             &StartUp::WaitForNetworkAuthorizationAndInit);
    engine::Detach(InitBeforeLogin(), "the start", GetLife());
}

// One dialog serves both steps, because the step is passed as a pointer to a member function. The
// dialog may outlive this object, so its callback holds a reference that it checks first.
void StartUp::OfferRetry(const std::string& reason, engine::Task<> (StartUp::*step)()) {
    UIPopupTip::ShowTips(
        "网络问题", reason,
        [self = engine::Ref(this), step] {
            if (self) engine::Detach((self.Get()->*step)(), "the start", self->GetLife());
        },
        nullptr, false, "重新检测");
}

engine::Task<> StartUp::InitBeforeLogin() {
    const auto request =
        game_service::FetchGameSetting(LoginHelper::GetAppSetting().gameSettingUrl);
    // Waits for whichever comes first. Settings that arrive during the splash never show the
    // waiting mask; otherwise it appears only when the splash is over, and so doesn't cover it.
    const auto isDone = [&] { return request.Done() || App::Instance->isEndShowSplash; };
    co_await engine::WaitUntil(isDone);
    if (!request.Done()) ShowWaiting(true);
    const auto setting = co_await request;
    ShowWaiting(false);
    if (!setting) {
        Log::Warning("App", "{}", setting.error);
        co_return OfferRetry("暂时连接不上服务器，请稍后再试", &StartUp::InitBeforeLogin);
    }
    StoreSetting(*setting);
    LoginHelper::InitTovikAgreement();
    ISDK& device = SDKManager::SDK();
    device.InitSDK([&](int) {
        device.CheckUpdate();
        CreateUIAppEntry();
    });
}

void StartUp::CreateUIAppEntry() {
    CreateEntry("AssetRaw/Prefabs/ui/uiAppEntry/UIAppEntry.prefab", &App::uiAppEntry);
}
void StartUp::CreateUIMiniAppEntry() {
    CreateEntry("AssetRaw/Prefabs/ui/uiMiniAppEntry/uiMiniAppEntry.prefab", &App::uiMiniAppEntry);
}

// Serves both entry screens, because `entry` says which member of App holds the result. The prefab
// starts to load during the splash, but the screen is created only after it.
void StartUp::CreateEntry(const char* path, Entry entry) {
    if (App::Instance->*entry) return;
    const auto show = [this, entry](const engine::AssetRef<engine::ViewTemplate>& view) {
        const auto show = [view, entry]() -> engine::Task<> {
            co_await engine::WaitUntil([] { return App::Instance->isEndShowSplash; });
            App& app = *App::Instance;
            // Checks again after the wait, since another call may have created the screen in the
            // meantime.
            if (!(app.*entry)) app.*entry = &view->Instantiate(app.canvas.Get());
        };
        // Passes the lambda and not a running task: a coroutine reads its captures from the lambda
        // object, and the local one is gone when this callback returns.
        engine::Detach(show, "the entry screen", GetLife());
    };
    // Shows no message: the messages use the same images, so they probably can't be loaded either.
    AssetsManager::Load(this, path, show, [this](const std::string& reason) {
        error = reason;
        Application::Quit();
    });
}

void StartUp::EnterLoading() {
    UILoading::Open(OpenLoading, OpenLoading);
    UIClickFx::Open();
    App& app = *App::Instance;
    // Emptying the member after Destroy() lets CreateEntry() build the screen again later.
    for (const Entry entry : {&App::uiAppEntry, &App::uiMiniAppEntry}) {
        if (!(app.*entry)) continue;
        (app.*entry)->Destroy();
        app.*entry = {};
        UIAnnounceDetail::Close();
    }
}

// Requests the panels before the initial steps start, so that they can load in the meantime.
void StartUp::OpenLoading() {
    for (const char* panel :
         {"uimain/uimain", "uibottommenu/uibottommenu", "uinetreqmask/uinetreqmask"})
        AssetsManager::Preload(fmt::format("AssetRaw/Prefabs/ui/{}.prefab", panel));
    UISelectServer::Close();
    GameInitFlow::Instance().Start(InitSteps);
}

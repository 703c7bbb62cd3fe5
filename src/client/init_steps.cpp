/*
 * Defines the steps from the login to the lobby and the order in which they run. InitGetOpenId
 * stores the account in App, and LoginGameServer then connects and waits for the player's data.
 * The last two steps depend on that data: it decides which animations are loaded, and whether the
 * lobby or the choice of a character opens. A step that throws InitFailedException ends the login
 * with that message. LogInWithoutAccount uses the same login and connection without the table of
 * steps.
 */
#include "client/init_steps.h"

#include "analytics/tovik_db_sdk.h"
#include "assets/assets_manager.h"
#include "config/config_mgr.h"
#include "core/app.h"
#include "data/db_helper.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/files/records.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "login/game_service.h"
#include "login/login_helper.h"
#include "match/actors/actor_part.h"
#include "match_view/characters/actor_ani.h"
#include "match_view/characters/playable_clip_creator.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/panels/lobby.h"

using analytics::TovikDBSDK;
using engine::Log;

namespace {

void StorePlayer(const game_service::AccountLoginRspData& player) {
    App& app = *App::Instance;
    app.openID = player.openid;
    app.loginToken = player.auth_token;
    app.token = player.token;
    app.wsUrl = player.fastway;
    app.sid = player.sid;
    app.isNewPlayer = player.is_new;
    app.aId = player.aid;
    app.isMaintenance = player.IsMaintenance();
    TovikDBSDK::SetOpenId(player.openid);
    TovikDBSDK::SetAccountId(std::to_string(player.aid));
    // The player's ID is still unknown here, so it stays empty until LoginGameServer sets it.
    LoginHelper::SetCrashReportUser(TovikDBSDK::GetDeviceId(), "", player.openid);
}

// Waits until the config tables are loaded. The game starts to load them in its first frame.
engine::Task<> InitConfig() {
    co_await engine::WaitUntil([] { return ConfigMgr::GetInstance().configInited; });
}

engine::Task<> LoginGameServer() {
    NetworkConnect();
    const engine::CompletionSource<> loggedIn;
    // The player's data is not complete yet when this callback runs, so the next step starts later.
    Datas().userData->AddLoginEndCallBack(
        [loggedIn] { loggedIn.SetResult({}, engine::Continue::NextFrame); });
    const engine::Task<> waiting = loggedIn.Wait();
    co_await waiting;
    // Repeats the call of StorePlayer, now with the player's ID, which is known only after this
    // login.
    LoginHelper::SetCrashReportUser(TovikDBSDK::GetDeviceId(),
                                    std::to_string(Datas().userData->pid), App::Instance->openID);
}

// Loads the animations of the players in matches, so that the first match can start at once. If a
// file is missing, only logs an error.
class AnimationPreloader : public engine::Owner {
  public:
    void Load(int sex) {
        const std::string path = RoleAssetHelper::GetRoleAnimJson(sex);
        // Counted before the request, so that a callback that runs at once finds its load in the
        // counter.
        ++pendingLoads_;
        AssetsManager::Load(
            this, path,
            [this, path](const std::string& text) {
                const auto read = engine::ReadRecord<ActorAni>(text, path);
                if (!read) Log::Error("Init", "{}", read.error);
                for (const AnimState& state : read->list) LoadClip(state.url);
                // Comes after the loop, so that the counter cannot reach 0 before the clips are
                // counted. For a file with three clips it goes from 1 up to 4, and down to 3 here,
                // if no clip has finished by then.
                --pendingLoads_;
            },
            [this, path](const std::string&) {
                Log::Error("Init", "~~~~~~~~加载不到动画配置 path:{}", path);
                --pendingLoads_;
            });
    }
    bool AreLoaded() const { return pendingLoads_ == 0; }

  private:
    void LoadClip(const std::string& url) {
        ++pendingLoads_;
        PlayableClipCreator::GetInstance().GetClip(
            url, GetLife(),
            [this](const std::string& key, engine::AssetRef<engine::AnimationClip> clip) {
                // Nobody plays the clip yet, so it goes to the pool, from which a match can take
                // it. A clip that failed is counted down as well, otherwise InitAnimPreload would
                // wait forever.
                if (clip)
                    PlayableClipCreator::GetInstance().ReturnToPool(key, std::move(clip));
                else
                    Log::Warning("Init", "[InitAnimPreload] clip load failed: {}", key);
                --pendingLoads_;
            });
    }

    // Config files and clips that are still loading. It is also 0 before the first Load, so
    // AreLoaded says something only after that.
    int pendingLoads_ = 0;
};

engine::Task<> InitAnimPreload() {
    // The callbacks hold a plain pointer to the preloader, so it has to live until the wait below
    // is over.
    const auto preloader = std::make_unique<AnimationPreloader>();
    if (PlayerHelper::IsPlayerSelectedSex())
        for (const int sex : {0, 1}) preloader->Load(sex);
    else
        preloader->Load(Datas().userData->sexType);
    const auto areLoaded = [&preloader] { return preloader->AreLoaded(); };
    co_await engine::WaitUntil(areLoaded);
}

engine::Task<> InitLoadScene() {
    if (PlayerHelper::IsPlayerSelectedSex()) {
        const engine::Task<> lobby = EnterLobby();
        co_return co_await lobby;
    }
    // Requested before the panel, so that the backdrop need not wait for the player's panel to
    // open.
    const engine::Task<> backdrop = LoadLobbyBackdrop();
    const engine::CompletionSource<> opened;
    UISelectSex::Open(
        [opened] {
            AnalyticsReports::Current().ReportTovikEvent("sex_selection_interface_appear", {});
            opened.SetResult({}, engine::Continue::NextFrame);  // the panel is still opening
        },
        [opened] {
            // Turns the failure callback into an exception at the co_await below, so that the flow
            // ends and shows this message.
            opened.SetError(std::make_exception_ptr(InitFailedException("游戏加载失败")));
        });
    // The step ends only when both the backdrop and the panel are there. A failure of the panel is
    // noticed after the backdrop has finished.
    co_await backdrop;
    const engine::Task<> open = opened.Wait();
    co_await open;
}

}  // namespace

engine::Task<> InitGetOpenId() {
    DBHelper::ReportTovikEvent("client_account", {{"message", "发起登录"}});
    const auto request = game_service::GetOpenId();
    const auto player = co_await request;
    if (player) StorePlayer(*player);
    DBHelper::ReportTovikEvent("client_account",
                               {{"message", player ? std::string("登录成功") : player.error}});
    if (player) co_return;
    // The log gets the address and the cause, while the player sees only the general message of
    // the exception.
    Log::Warning("Init", "主服务器url：{}  主服务器登录失败{}", App::Instance->ppsUrl,
                 player.error);
    throw InitFailedException("服务器登录失败");
}

// Returns at once, while the login goes on in the background. If it fails, the exception skips
// NetworkConnect.
void LogInWithoutAccount(const std::string& service) {
    App::Instance->ppsUrl = service;
    // Captures nothing, because a coroutine reads captures from the lambda object, which may be
    // gone once it resumes.
    const auto logIn = []() -> engine::Task<> {
        const engine::Task<> loggedIn = InitGetOpenId();
        co_await loggedIn;
        NetworkConnect();
    };
    engine::Detach(logIn, "the login");
}

// For the two steps that wait for a server; the others keep their first text.
constexpr const char* NoResponse = "服务器还没有回应，正在重试...";

// The order matters: the game server login follows the account login, and the later steps read the
// player's data. On page 1 the bar ends its steps at 25, 75 and 100 percent. Pages 2 and 3 have
// one step each, which fills the whole bar, so there the weight only sets the speed: 1.2 seconds
// for 30.
const std::array<InitStep, 5> InitSteps = {{
    {"InitGetOpenId", "正在打开球包...", 5, 1, InitGetOpenId, NoResponse},
    {"InitConfigStep", "正在拿出水壶...", 10, 1, InitConfig},
    {"LoginGameServer", "正在绑鞋带...", 5, 1, LoginGameServer, NoResponse},
    {"InitAnimPreloadStep", "正在拿出心爱的球拍...", 30, 2, InitAnimPreload},
    {"InitLoadSceneStep", "准备上场", 35, 3, InitLoadScene},
}};

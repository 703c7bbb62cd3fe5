/*
 * Takes the player from the agreement through the account login into the game, and back to the
 * entry screen. Accepting the agreement starts the SDK, crash reports and analytics. A login then
 * passes from StartLogin() through the current ISDK to CheckServerAndEnter(), which asks for the
 * server status and either calls EnterGame() or explains the refusal. RunningTasks holds the
 * cancellation sources for the login and the announcement request, so a new request or a logout
 * stops the old one. App::accountCode is filled on entering the game and also tells
 * OpenAnnouncement() whether the player has entered or left meanwhile.
 */
#include "login/login_helper.h"

#include <algorithm>

#include "analytics/tovik_db_sdk.h"
#include "core/app.h"
#include "core/automatic_action.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/settings/build_settings.h"
#include "data/db_helper.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/device/application.h"
#include "engine/files/package_record.h"
#include "engine/files/preferences.h"
#include "login/crash_reports.h"
#include "login/game_entry.h"
#include "login/game_service.h"
#include "login/isdk.h"
#include "sdk/account/account_service.h"
#include "sdk/account/account_ui.h"
#include "sdk/account/compliance/tovik_compliance.h"
#include "sdk/account/tovik_account.h"
#include "sdk/account/user_center/user_center.h"
#include "sdk/account/wechat_config.h"
#include "sdk/core/agreement.h"
#include "sdk/core/customer_service.h"
#include "sdk/core/localization.h"
#include "sdk/core/operations.h"
#include "sdk/core/tovik_initializer.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

using engine::Log;
using engine::Preferences;

namespace {

constexpr const char* LoggedInKey = "app_islogin";
constexpr const char* HasAgreedKey = "app_isminigameprivacyagreementagreed";

// Each source is replaced by the next request of its kind. The callbacks hold a Life taken from it
// and can tell by that whether they are outdated.
struct RunningTasks {
    // Destroying these objects cancels the login or the request for announcements.
    std::unique_ptr<engine::CancellationSource> login;
    std::unique_ptr<engine::CancellationSource> announcement;

    static RunningTasks& Get() { return engine::Engine::Part<RunningTasks>(); }
};

bool IsBlank(const std::string& text) {
    // The parameter is an unsigned char because std::isspace is undefined for negative values,
    // which the bytes of UTF-8 text can have as plain char. An empty text counts as blank.
    return std::ranges::all_of(text, [](unsigned char c) { return std::isspace(c); });
}

void ShowNoPageOpened() {
    UITips::Show("打不开网页，请检查浏览器");
}

void OpenInBrowser(const std::string& url) {
    if (!engine::Application::OpenUrl(url)) ShowNoPageOpened();
}

void ShowUpdatePrompt(const game_service::GameServerStatusRspData& server) {
    // The button's callback holds a copy of the URL, because the server data belongs to a
    // coroutine that ends before the player presses the button.
    UIPopupTip::ShowTips(
        "提示", "检测到最新版本v" + server.version + "，需要更新后才可进入游戏",
        [url = server.url] { OpenInBrowser(url); }, nullptr, false, "前往下载");
}

// Opens the latest announcement although the player has not asked for it.
void ShowAnnouncement() {
    // Marks the call below as automatic for as long as this object exists. OpenAnnouncement()
    // reads the mark through AutomaticAction::IsRunning().
    const AutomaticAction action;
    LoginHelper::OpenAnnouncement();
}

// Shows a message that the server is closed. Also opens the latest announcement, which may explain
// why.
void ShowServerClosed() {
    UITips::Show("服务器维护中，请稍后再来");
    ShowAnnouncement();
}

// An App login saves the login state, sends ON_ACCOUNT_LOGIN and obeys the version that the server
// demands. A MiniGame login does none of these.
enum class LoginKind { App, MiniGame };

const char* NameOf(LoginKind kind) {
    return kind == LoginKind::App ? "LoginAPP" : "LoginMiniGame";
}

// Completes a login that the server has admitted. The data is initialised before the event, so
// that listeners run after it, and accountCode is set before the loading starts.
void EnterGame(const std::string& jsCode, LoginKind kind, const engine::Life& login) {
    DBHelper::ReportTovikEvent("login_success", {});
    Datas().Init();
    if (kind == LoginKind::App) Dispatch(EventsDef::ON_ACCOUNT_LOGIN);
    if (login.Ended()) return;  // a listener of the event has cancelled the login
    App::Instance->accountCode = jsCode;
    // Starts the countdown of a minor's play time. The time on the entry screen does not count.
    if (sdk::ModuleRegister::Service().SetupDone())
        sdk::AntiAddictionService::Instance().Continue();
    GameEntry::Current().EnterLoading();
    Log::Info(NameOf(kind), "登录成功");
}

// The parameters are passed by value because the coroutine continues after its caller has
// returned, when references to the caller's variables would dangle.
engine::Task<> CheckServerAndEnter(std::string jsCode, LoginKind kind, engine::Life login) {
    engine::Result<game_service::GameServerStatusRspData> server;
    {
        // The block ends the life of the indicator before a message or the loading screen follows.
        const sdk::LoadingIndicator indicator;
        const auto request = game_service::GetServerStatus();
        server = co_await request;
    }
    const bool needsUpdate = kind == LoginKind::App && !IsBlank(server->version);
    // For example, status true with an empty version lets both kinds in. With version "1.2.0", a
    // MiniGame login still enters, but an App login gets the update prompt.
    if (server && server->status && !needsUpdate) co_return EnterGame(jsCode, kind, login);
    // The update prompt comes before the closed message: if an App login gets status false and
    // version "1.2.0", the player is asked to update.
    if (!server)
        UIPopupTip::ShowTips("网络问题", "暂时连接不上服务器，请稍后再试");
    else if (needsUpdate)
        ShowUpdatePrompt(*server);
    else
        ShowServerClosed();
}

// Starts a login and cancels the previous one, whose source is destroyed by the assignment to
// tasks.login. A failure is only logged here.
void StartLogin(LoginKind kind) {
    RunningTasks& tasks = RunningTasks::Get();
    tasks.announcement.reset();  // an announcement would cover the login pages
    tasks.login = std::make_unique<engine::CancellationSource>();
    // The callbacks copy this Life, not the source, so they can still check it after the source
    // has been replaced or destroyed.
    const engine::Life login = tasks.login->GetLife();
    SDKManager::SDK().Login(
        [=](const std::string& jsCode) {
            // The SDK may answer after a logout or a newer login. Without this check, an outdated
            // answer would save the login state again.
            if (login.Ended()) return;
            if (kind == LoginKind::App) {
                LoginHelper::SetLoginState(true);
                // The entry screen then shows the logout button.
                Dispatch(EventsDef::ON_ACCOUNT_LOGIN);
                // A listener of the event may have logged out, which resets tasks.login.
                if (login.Ended()) return;
            }
            // The task is bound to the login, so that a logout during the server request keeps the
            // player out of the game.
            engine::Detach(CheckServerAndEnter(jsCode, kind, login), "the login", login);
        },
        [kind] { Log::Warning(NameOf(kind), "登录失败"); });
}

// The caller chooses the page by passing the getter of its URL. InitTovikAgreement() must have set
// the URLs before.
void OpenAgreement(std::string (sdk::AgreementService::*url)() const) {
    OpenInBrowser((sdk::TovikPrivacy::Agreement().*url)());
}

// Starts all services that may send data about the player.
void StartServices() {
    LoginHelper::InitTovikSDK();
    LoginHelper::InitCrashReport();
    DBHelper::InitTovikDB();
}

// Runs when the agreement page reports an answer. The answer itself is not passed, so it is read
// back from the agreement service.
void OnAgreementAnswered(bool isForce) {
    const bool isAccepted = LoginHelper::IsAgreeProtocol();
    Log::Info("Login", "The player has {} the agreement", isAccepted ? "accepted" : "declined");
    // Returns before StartServices(), so that declining does not start a service.
    if (!isAccepted) return engine::Application::Quit();
    StartServices();
    // Sent after the services have been started, so listeners may rely on that order.
    Dispatch(EventsDef::ON_PROTOCOL_STATE_CHANGE, true);
    if (!isForce) ShowAnnouncement();
}

}  // namespace

const AppSetting& LoginHelper::GetAppSetting() {
    // This is a reference to the pointer in App, so the assignment below stores the settings
    // there. The file is read only while that pointer is empty.
    std::shared_ptr<AppSetting>& setting = App::Instance->m_appSetting;
    if (!setting) {
        setting =
            std::make_shared<AppSetting>(engine::ReadPackageRecord<AppSetting>("app_setting.json"));
        Log::Info("Login", "app_setting: {}", engine::WriteRecord(*setting));
    }
    return *setting;
}

// A release server is checked first, then a preview server; the test ID is used for all the rest.
const std::string& LoginHelper::TOVIKID() {
    const AppIds& ids = BuildSettings::Current().apps;
    if (App::Instance->IsOnlineRelease()) return ids.release;
    return App::Instance->IsOnlinePreview() ? ids.preview : ids.test;
}

// Must run before the agreement is checked or shown, because it initialises the service that
// IsAgreeProtocol() and OpenAgreeProtocolView() use.
void LoginHelper::InitTovikAgreement() {
    sdk::TovikPrivacy::Initialize({TOVIKID(), GetAppSetting().channel});
    sdk::AgreementService& agreement = sdk::TovikPrivacy::Agreement();
    const std::string& host = BuildSettings::Current().agreements;
    agreement.SetPrivacyProtocolURL(host + "/quendar/privacy_policy.html");
    agreement.SetTermsOfUseURL(host + "/quendar/user_service_agreement.html");
    agreement.SetChildProtocolURL(host + "/quendar/teenager.html");
    agreement.SetVersion(1);
}

void LoginHelper::OpenAgreeProtocolView(bool isForce) {
    const bool isAccepted = IsAgreeProtocol();
    Log::Info("Login", "Agreement accepted before: {}", isAccepted);
    // A player who accepted before goes straight on to the services. With isForce, the page opens
    // even then, and OnAgreementAnswered() continues from the new answer.
    if (isAccepted && !isForce) {
        StartServices();
        return ShowAnnouncement();
    }
    sdk::TovikPrivacy::Agreement().OpenUI([isForce] { OnAgreementAnswered(isForce); });
    DBHelper::ReportTovikEvent("popup_privacy_agreement", {});
}

bool LoginHelper::IsAgreeProtocol() {
    return sdk::TovikPrivacy::Agreement().IsAgreementAccepted();
}

// Prepares the modules and the language, then starts the SDK with the ID and channel of this
// build. Call it only after the agreement was accepted, as StartServices() does.
void LoginHelper::InitTovikSDK() {
    using sdk::TovikInitializer;
    TovikInitializer::PreLoadRuntimeServiceModule();
    // The SDK would use the language of the device, but the game exists only in Chinese.
    sdk::TovikLocalization::SetLanguage(engine::SystemLanguage::ChineseSimplified);
    sdk::AccountService::PreRegisterModule();
    sdk::AntiAddictionService::PreRegisterModule();
    TovikInitializer::SetDebugLogAll(true);
    TovikInitializer::SetDebugLog(true);
    sdk::TovikAccount::SetDebugLog(true);
    // Only a preview server selects the Preview environment. Test servers use Release too and
    // differ by their AppID.
    sdk::TovikConfiguration configuration{.AppID = TOVIKID(),
                                          .Target = sdk::ServiceTarget::Mainland,
                                          .Environment = App::Instance->IsOnlinePreview()
                                                             ? sdk::ServiceEnvironment::Preview
                                                             : sdk::ServiceEnvironment::Release,
                                          .Channel = GetAppSetting().channel};
    const auto weChat = std::make_shared<sdk::TSDKWeChatExtraConfig>();
    weChat->MiniGameName = "Plumora";
    weChat->MiniGameOriginID = BuildSettings::Current().weChatOriginId;
    configuration.AddExtraConfig(weChat);
    // The configuration is moved away here, so everything must be added to it before this line.
    TovikInitializer::Start(std::move(configuration));
    DBHelper::ReportTovikEvent("initialize_tovikaccount_sdk", {});
}

void LoginHelper::InitCrashReport() {
    CrashReports& reports = CrashReports::Instance();
    // StartServices() can run again after a forced agreement; the reports then keep their first
    // settings and user.
    if (reports.IsStarted()) return;
    reports.Start({.address = BuildSettings::Current().crashReports,
                   .environment = GetAppSetting().channel,
                   .release = App::Instance->bundleNumber});
    SetCrashReportUser(analytics::TovikDBSDK::GetDeviceId(), "", "");
}

void LoginHelper::SetCrashReportUser(const std::string& device_id, const std::string& player_id,
                                     const std::string& open_id) {
    // The device ID serves both as the user's identity and as one of the attached values.
    CrashReports::Instance().SetUser(
        device_id, {{"player_id", player_id}, {"device_id", device_id}, {"open_id", open_id}});
}

bool LoginHelper::IsLoginState() {
    // Only a stored 1 counts as logged in.
    return Preferences::GetInt(LoggedInKey) == 1;
}
void LoginHelper::SetLoginState(bool isLoggedIn) {
    Preferences::SetInt(LoggedInKey, isLoggedIn ? 1 : 0);
}
bool LoginHelper::IsMiniGamePrivacyAgreementAgreed() {
    return Preferences::GetInt(HasAgreedKey) == 1;
}
void LoginHelper::SetMiniGamePrivacyAgreementAgreed(bool isAgreed) {
    Preferences::SetInt(HasAgreedKey, isAgreed ? 1 : 0);
}

void LoginHelper::LoginAPP() {
    StartLogin(LoginKind::App);
}
void LoginHelper::LoginMiniGame() {
    StartLogin(LoginKind::MiniGame);
}

void LoginHelper::Logout() {
    // Cancels a running login first, so that it cannot continue while the SDK notifies its
    // listeners of the logout.
    RunningTasks::Get().login.reset();
    SDKManager::SDK().Logout();
    // Saved before LogoutGameServer(), so that the entry screen and the listeners of
    // ON_ACCOUNT_LOGOUT already find the player logged out.
    SetLoginState(false);
    LogoutGameServer();
}

void LoginHelper::LogoutGameServer() {
    // Needed here as well, because this function is also called without Logout(), for instance
    // when the play time is over or the account was switched.
    RunningTasks::Get().login.reset();
    if (sdk::ModuleRegister::Service().SetupDone())
        sdk::AntiAddictionService::Instance().OnLoggedOut();
    // The game is reset first, then the entry screen is created, and only then are onReturn and
    // the listeners called, so they find the new screen in place.
    App::Instance->StartOver();
    GameEntry& entry = GameEntry::Current();
    entry.CreateUIAppEntry();
    entry.onReturn.Call();
    Dispatch(EventsDef::ON_ACCOUNT_LOGOUT);
}

void LoginHelper::OpenUserCenter() {
    // Builds a callback that logs one fixed text. It keeps only the pointer, so it must be given
    // string literals.
    const auto log = [](const char* event) { return [event] { Log::Info("Login", "{}", event); }; };
    sdk::TovikUserCenter::OpenUserCenter(
        {.OnOpenAction = log("User center opened"),
         .OnClosedAction = log("User center closed"),
         .OnIdentityChangedAction =
             [](const sdk::UserProfile& profile) {
                 Log::Info("Login", "The guest is now the player {} {}", profile.ID,
                           profile.DispalyName);
             },
         .OnLogoutAction = Logout,
         .OnDeregisterAction = log("Account deletion requested"),
         .OnSwitchOtherAccountAction = log("The player is logging in with another account"),
         .OnAccountSwitchedAction =
             [](const sdk::AccessToken&, const sdk::UserProfile& profile) {
                 Log::Info("Login", "Switched to the account {} {}", profile.ID,
                           profile.DispalyName);
                 // Logout() would be wrong here, since it would also log out the account that was
                 // just chosen.
                 LogoutGameServer();  // the player has to enter the game again with the new account
             }});
}

void LoginHelper::OpenCustomerUI() {
    // Remembers the page that was open at the request. If the failure arrives after the player has
    // moved on, it is logged but not shown.
    const auto fail = [page = UIMgr::CurrentPageOrWindow()](const sdk::ServiceError& error) {
        Log::Warning("Login", "Cannot open the help page: {} {}", error.Code, error.Message);
        if (UIMgr::CurrentPageOrWindow() == page) ShowNoPageOpened();
    };
    sdk::TovikCustomerService::OpenUI({.CustomerId = std::to_string(Datas().userData->pid)},
                                      {.OnFailureCallable = fail});
}

void LoginHelper::OpenAnnouncement() {
    // Announcements come from the SDK, so nothing can be fetched before it is set up.
    if (!sdk::ModuleRegister::Service().SetupDone()) return;
    auto& announcement = RunningTasks::Get().announcement;
    // Replaces the source of an earlier request, which cancels it.
    announcement = std::make_unique<engine::CancellationSource>();
    const engine::Life fetching = announcement->GetLife();
    const auto isLoggedIn = [] { return !App::Instance->accountCode.empty(); };
    // Returns whether the player has neither entered or left the game since the request, nor opened
    // another page or a match. Otherwise, nothing appears.
    const auto isStillHere = [=, wasLoggedIn = isLoggedIn(), page = UIMgr::CurrentPage()] {
        return !UILoading::IsOpen() && isLoggedIn() == wasLoggedIn && UIMgr::CurrentPage() == page;
    };
    // Read now, because the mark set by ShowAnnouncement() is gone when a later response arrives.
    const bool isAutomatic = AutomaticAction::IsRunning();
    // If the response arrives soon, the announcement follows the agreement without a gap.
    UIMgr::KeepFrameWhile([] { return !UIAnnounceDetail::IsOpen(); });
    sdk::TovikOperations::FetchData(fetching, [=](const sdk::AnnouncementGroup* group,
                                                  const sdk::ServiceError* error) {
        // The error is checked first, since group is only used when there is none.
        if (error) {
            Log::Warning("Login", "Cannot fetch announcements: {} {}", error->Code, error->Message);
            if (isStillHere()) Refusal{.isLate = true, .isAutomatic = isAutomatic}.InformPlayer();
            return;
        }
        Log::Info("Login", "Received {} announcements", group->Announcements.size());
        if (group->Announcements.empty() || !isStillHere()) return;
        // Copied, so that the callback below does not depend on the group after this function has
        // returned.
        const sdk::Announcement latest = group->Announcements.front();
        UIAnnounceDetail::Open([latest] {
            UIAnnounceDetail::UpdateContent(latest.Title, latest.Content);
            DBHelper::ReportTovikEvent("popup_announcement", {});
        });
    });
}

void LoginHelper::OpenPrivacyPolicyUrl() {
    OpenAgreement(&sdk::AgreementService::GetPrivacyProtocolURL);
}
void LoginHelper::OpenTermsOfUseUrl() {
    OpenAgreement(&sdk::AgreementService::GetTermsOfUseURL);
}
void LoginHelper::OpenChildProtocolUrl() {
    OpenAgreement(&sdk::AgreementService::GetChildProtocolURL);
}
void LoginHelper::OpenBeiAn() {
    OpenInBrowser(BuildSettings::Current().filingPage);
}

/*
 * Defines samples of the account pages, each a name with a function that brings up one state of
 * the pages. All of them first go through StartSdk, which points the SDK at the lobby's server and
 * starts its services. Login and Bind build on it and open a page, and some samples then change
 * that page further. The calls of RunFast between the steps matter: they let the game run until
 * logins and pages from the step before are there. The objects that samples look up by name exist
 * only after that.
 */
#include "assets/content_folder.h"
#include "core/app.h"
#include "lobby.h"
#include "panel_samples.h"
#include "sdk/account/account_service.h"
#include "sdk/account/account_ui.h"
#include "sdk/account/compliance/tovik_compliance.h"
#include "sdk/account/tovik_account.h"
#include "sdk/account/user_center/user_center.h"
#include "sdk/core/agreement.h"
#include "sdk/core/service_hosts.h"
#include "sdk/core/tovik_initializer.h"
#include "ui/account/account_pages.h"
#include "ui/account/additional_info_view.h"
#include "ui/account/agreement_view.h"
#include "ui/account/bind_view.h"
#include "ui/account/phone_messages.h"
#include "ui/account/record_list.h"

using namespace sdk;

namespace {

// The pages and the server's address are set and the modules registered before Start, so the
// services find all of it when they start.
void StartSdk(dev::Lobby& lobby, ServiceTarget target) {
    AccountPages::Install();
    ServiceHosts::UseServer(lobby.Address());
    TovikPrivacy::Initialize({"1001"});
    TovikInitializer::PreLoadRuntimeServiceModule();
    AccountService::PreRegisterModule();
    AntiAddictionService::PreRegisterModule();
    TovikInitializer::Start({.AppID = "1001", .Target = target});
    lobby.RunFast(0.5);  // enough time to load the login methods
}

// The target is a template argument with a default, so most callers name only the state. The text
// goes to the page together with the state, for pages that show a message.
template <ServiceTarget Target = ServiceTarget::Mainland>
void Login(dev::Lobby& lobby, UILoginPageState state, const char* text = "") {
    StartSdk(lobby, Target);
    TovikAccount::Login({});  // the pages only react while a login is running
    lobby.RunFast(0.2);
    // Logins is filled while StartSdk runs the lobby, so this call has to come after it.
    AccountUI::Current().OpenLogin({state, text}, AccountService::Instance().Logins);
    // Gives the page time to appear, because callers such as SdkLoginConsent look up its objects
    // right after this.
    lobby.RunFast(0.2);
}
// Takes only the lobby, so that an instance such as Login<PwdLoginPage> fits into the table
// directly. The type of the first template argument selects the overload: a page state selects
// this one, a service target the one above.
template <UILoginPageState State, ServiceTarget Target = ServiceTarget::Mainland>
void Login(dev::Lobby& lobby) {
    Login<Target>(lobby, State);
}

// Opens the page on which the player enters a phone number. IsForced: the login requires the
// number.
template <bool IsForced>
void Bind(dev::Lobby& lobby) {
    StartSdk(lobby, ServiceTarget::Mainland);
    BindService& binding = AccountService::Instance().Binding;
    // The forced variant is a coroutine that may wait for the player, so it is detached and the
    // sample goes on while its page is open.
    if (IsForced)
        engine::Detach([&]() -> engine::Task<> { co_await binding.ForcePhoneNumber("a code"); },
                       "a sample");
    else
        binding.ExecuteBindAccountFromUI();
    lobby.RunFast(0.2);
}

}  // namespace

// Opens the screen on which the game starts.
static void ShowEntry(dev::Lobby& lobby, const char* file) {
    // The prefab must exist, since the result of Read is dereferenced at once. It becomes a child
    // of the app's canvas, so the app has to be running.
    StartSdk(lobby, ServiceTarget::Mainland);
    ContentFolder content;
    (*content.Read(file))->Instantiate(App::Instance->canvas.Get());
}

using enum UILoginPageState;

const dev::PageSamples SdkPages = {
    {"UIAppEntry",
     [](dev::Lobby& lobby) {
         ShowEntry(lobby, "content/AssetRaw/Prefabs/ui/uiAppEntry/UIAppEntry.prefab");
     }},
    {"uiMiniAppEntry",
     [](dev::Lobby& lobby) {
         ShowEntry(lobby, "content/AssetRaw/Prefabs/ui/uiMiniAppEntry/uiMiniAppEntry.prefab");
     }},
    {"SdkAgreement",
     [](dev::Lobby& lobby) {
         StartSdk(lobby, ServiceTarget::Mainland);
         engine::Engine::Part<AgreementUI>().Open({}, {});
     }},
    {"SdkLogin", Login<LoginSelectPage>},
    {"SdkLoginConsent",
     [](dev::Lobby& lobby) {
         Login(lobby, LoginSelectPage);
         // The consent view is a part of the login page that is switched on directly, without a
         // click on a login button.
         engine::SceneObject::FindActive("newLoginView")->Find("agreeAlertView")->SetActive(true);
     }},
    {"SdkLoginOverseas", Login<LoginSelectPage, ServiceTarget::Overseas>},
    {"SdkLoginPassword", Login<PwdLoginPage>},
    {"SdkLoginAccounts",
     [](dev::Lobby& lobby) {
         Login(lobby, PwdLoginPage);
         // Adds 13800000000 to 13800000009. One digit completes each number to 11 digits, so more
         // than ten records would need another pattern. They are added before Show, so the list
         // has entries when it opens.
         for (int i = 0; i < 10; ++i)
             AccountService::Instance().Manager.Records.AddAccount(fmt::format("1380000000{}", i));
         engine::SceneObject::FindActive("emailOrPhonePwdView")
             ->Find("recordScrollView")
             ->Get<QDInputRecordScrollView>()
             ->Show();
     }},
    {"SdkLoginCode", Login<CodeLoginPage>},
    {"SdkRegister", Login<RegisterPage>},
    {"SdkRetrieve", Login<RetrievePage>},
    {"SdkLoginLimit",
     [](dev::Lobby& lobby) {
         Login(lobby, LoginLimitPage, "这个账号暂停使用，\n2026-12-24 20:00:00 恢复。");
     }},
    {"SdkCoolDown",
     [](dev::Lobby& lobby) {
         Login(lobby, CoolDownTipsPage,
               "账号13800000000在2026-12-01申请了注销，将于2026-12-"
               "17删除。\n想留下来，现在还来得及。");
     }},
    {"SdkMiniGame", Login<MiniGameSyncPage>},
    {"SdkBindForced", Bind<true>},
    {"SdkBindCode",
     [](dev::Lobby& lobby) {
         Bind<true>(lobby);
         // Finds the view that Bind<true> has just opened and moves it on to the step for the
         // code, without sending a real message.
         auto& view = *engine::SceneObject::FindActive("TovikBindView")->Get<SDKUIBindView>();
         view.GotoNewSendSmsCodeView("13800000000");
     }},
    {"SdkBind", Bind<false>},
    {"SdkUserCenter",
     [](dev::Lobby& lobby) {
         StartSdk(lobby, ServiceTarget::Mainland);
         // The user center opens from the callback, so it appears only if the guest's login
         // succeeds. The second that follows has to cover both the login and the opening.
         TovikAccount::API().Login(ApiLoginWithGuest(), {.OnSuccess = [](const auto&, const auto&) {
                                       TovikUserCenter::OpenUserCenter({});
                                   }});
         lobby.RunFast(1);
     }},
    {"SdkRealname",
     [](dev::Lobby& lobby) {
         StartSdk(lobby, ServiceTarget::Mainland);
         TovikAccount::API().Login(ApiLoginWithGuest(), {});
         // The guest's login has no callback here, so this wait is what lets it finish before the
         // real-name page opens.
         lobby.RunFast(0.5);
         AccountUI::Current().OpenRealname(AntiAddictionService::Instance());
     }},
    {"SdkAdditionalInfo",
     [](dev::Lobby& lobby) {
         StartSdk(lobby, ServiceTarget::Mainland);
         AdditionalInfoView::Open("FEMALE", "");
     }},
    {"SdkMessages",
     [](dev::Lobby& lobby) {
         StartSdk(lobby, ServiceTarget::Mainland);
         // Puts four kinds of messages on the screen at once: an alert, a phone message with a
         // code, the waiting indicator and a toast. The code is a string, which keeps its leading
         // zero.
         AccountUI::Current().Alert("健康系统提示",
                                    "您好，防沉迷时间已到，该账号将退出游戏。请您注意休息。",
                                    "退出游戏", [] {});
         engine::Engine::Part<PhoneMessages>().ShowCode("012345");
         AccountUI::Current().ShowIndicator();
         AccountUI::Current().Toast("账号或密码错误", ToastStyle::Fail);
     }},
};

/*
 * Logs in through the account SDK and lets the player into the game only after the real-name and
 * play-time check. Login() obtains a token, StartCompliance() stores the caller's callback in
 * onMayPlay_ and starts the check, and OnRealnameCerResult() calls it if the player may play.
 * login_ limits the life of the account login, while onMayPlay_ is set only as long as a result is
 * awaited. EditorSDK skips all this and reports success at once.
 */
#include "login/tovik_sdk.h"

#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "data/db_helper.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "login/login_helper.h"
#include "sdk/account/account_service.h"
#include "sdk/account/account_ui.h"
#include "sdk/account/compliance/tovik_compliance.h"
#include "sdk/account/tovik_account.h"
#include "sdk/core/module_register.h"
#include "ui/panels/messages.h"

using engine::Log;

namespace {

// Cancels a running login and closes its pages. Does nothing until the SDK is started, which
// happens when the player accepts the agreement.
void CancelLogin() {
    if (!sdk::ModuleRegister::Service().SetupDone()) return;
    sdk::AccountService::Instance().Logins.Cancel();
    sdk::AccountUI::Current().CloseRealname();
}

}  // namespace

void TovikSDK::Login(LoggedIn onSuccess, Action onFail) {
    // Replaced before CancelLogin(), so that the previous login has already lost its owner when it
    // is cancelled and does not call its callbacks.
    login_ = std::make_unique<engine::CancellationSource>();
    CancelLogin();
    Log::Info("SDK", "TovikSDK: Login");
    sdk::TovikAccount::Login({.Owner = login_->GetLife(),
                              .OnSuccess =
                                  [this, onSuccess = std::move(onSuccess)](
                                      const sdk::AccessToken& token, const sdk::UserProfile&) {
                                      Log::Info("SDK", "TovikSDK: logged in");
                                      // The token is kept in this callback until the check is
                                      // passed. The caller does not see the login as successful
                                      // before that.
                                      StartCompliance([onSuccess, code = token.Value] {
                                          if (onSuccess) onSuccess(code);
                                      });
                                  },
                              .OnFailure =
                                  [onFail = std::move(onFail)](const sdk::AccountSdkError&) {
                                      if (onFail) onFail();
                                  }});
}

void TovikSDK::Logout() {
    login_.reset();
    // A check that is still running may yet deliver its result. With no callback left,
    // OnRealnameCerResult() only logs it.
    onMayPlay_ = nullptr;
    CancelLogin();
    if (sdk::ModuleRegister::Service().SetupDone()) sdk::TovikAccount::Logout();
}

void TovikSDK::Restart(Action onSuccess, Action) {
    LoginHelper::LogoutGameServer();
    if (onSuccess) onSuccess();
}

void TovikSDK::AgainLogin(sdk::LoginCallable callable) {
    // Bound to the life of this object, so the login does not start if the object is destroyed
    // during the delay.
    engine::Detach(
        [=]() -> engine::Task<> {
            co_await engine::Delay(100);
            sdk::TovikAccount::Login(callable);
        },
        "another login", GetLife());
}

void TovikSDK::StartCompliance(Action onSuccess) {
    // Stored before the check is started, so that the callback is in place whenever the result
    // arrives.
    onMayPlay_ = std::move(onSuccess);
    const auto observer = std::make_shared<sdk::AntiAddictionObserver>();
    observer->OnRealnameCerResultAction = [this](const sdk::RealnameCerResult* result,
                                                 const sdk::TComplianceError* error) {
        // Without a result, error describes the failure. A failed check logs the player out of the
        // account, so the next attempt starts from the beginning.
        if (result) return OnRealnameCerResult(*result);
        Log::Warning("SDK", "Real-name check failed: {} {}", error->Code, error->Message);
        LoginHelper::Logout();
    };
    observer->OnRetryRealnameAuthAction = [] {
        Log::Info("SDK", "Real-name check must be repeated");
    };
    observer->OnNotDuringGameTimeAction = [] {
        Log::Info("SDK", "The player may not play at this time");
    };
    // When the play time is over, the player leaves the game but keeps the account. Switching
    // accounts needs the full logout below.
    observer->OnNotDuringGameTimeConfirmAction = LoginHelper::LogoutGameServer;
    observer->OnSwitchOtherAction = LoginHelper::Logout;
    // The observers of earlier logins would otherwise receive the result too.
    sdk::TovikCompliance::RemoveAllObserver();
    sdk::TovikCompliance::AddObserver(observer);
    Log::Info("SDK", "StartCompliance=>TovikCompliance - ExecuteAntiAddiction");
    sdk::TovikCompliance::ExecuteAntiAddiction();
}

void TovikSDK::OnRealnameCerResult(const sdk::RealnameCerResult& result) {
    Log::Info("SDK", "Real-name check: status {}, adult {}, {} s of play time left", result.Status,
              result.IsAdult, result.RemainTime);
    // Takes the callback out of the member before calling it, so that one login enters the game at
    // most once.
    const Action mayPlay = std::exchange(onMayPlay_, nullptr);
    // Later results, or one that arrives after Logout(), end here.
    if (!mayPlay) return;
    // The player is still on the entry screen, where no play time is counted. EnterGame() in
    // login_helper.cpp continues the check.
    sdk::AntiAddictionService::Instance().Pause();
    // An adult may play whatever the remaining time is. A minor with 600 s left may play, and one
    // with 0 s may not.
    if (result.IsAdult || result.RemainTime > 0) {
        DBHelper::ReportTovikEvent("pass_verification", {});
        return mayPlay();
    }
    if (result.NppaStatus() == sdk::RealnameCerType::Waiting)
        UITips::Show("实名认证审核中，请稍后再试");
    // The player may not play now, but is logged in to the account. The event makes the entry
    // screen show the logout button.
    LoginHelper::SetLoginState(true);
    Dispatch(EventsDef::ON_ACCOUNT_LOGIN);
}

void EditorSDK::Login(LoggedIn onSuccess, Action) {
    // Passes on the account code that App already holds, as there is no token from an account
    // service.
    if (onSuccess) onSuccess(App::Instance->accountCode);
}
void EditorSDK::Logout() {
    Log::Info("SDK", "EditorSDK: Logout");
}
void EditorSDK::Restart(Action onSuccess, Action) {
    Log::Info("SDK", "EditorSDK: Restart");
    if (onSuccess) onSuccess();
}

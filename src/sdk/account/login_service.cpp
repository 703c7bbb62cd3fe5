#include "sdk/account/login_service.h"

#include <nlohmann/json.hpp>

#include "engine/device/application.h"
#include "sdk/account/inner_analysis.h"
#include "sdk/account/log.h"
#include "sdk/account/native_bridge.h"
#include "sdk/core/crypto_helper.h"
#include "sdk/core/requests.h"

namespace sdk {
namespace {

constexpr const char* OneTapUnavailable = "当前一键登录不可用，请使用其他登录方式";
// If the account service rejects a guest's ID, the client creates a new one and tries again. The
// login fails when this many IDs were rejected.
constexpr int MaxGuestIds = 3;

void Toast(const std::string& text, ToastStyle style) {
    AccountUI::Current().Toast(text, style);
}

void OpenAgreement(std::string (IRegisterAgreementService::*getUrl)() const) {
    const auto* agreement = ModuleRegister::Find<IRegisterAgreementService>();
    if (!agreement)
        Toast("未接入运营工具包，无法获取协议地址", ToastStyle::Normal);
    else if (!engine::Application::OpenUrl((agreement->*getUrl)()))
        Toast("打不开网页，请检查浏览器", ToastStyle::Fail);
}

}  // namespace

// Functions that start and end a login.

LoginService::CurrentLogin* LoginService::Begin(LoginCallable callable) {
    if (IsBusy()) {
        AccountLog().Warning("已有登录正在进行中，请等待完成。");
        return nullptr;
    }
    login_ = std::make_unique<CurrentLogin>();
    login_->callable = std::move(callable);
    if (accounts_.CurrentUserProfile()) login_->previousToken = accounts_.CurrentInnerToken();
    return login_.get();
}

// Starts an attempt to log in and cancels the previous one.
void LoginService::Attempt(std::function<engine::Task<>()> attempt) {
    if (!login_) return;  // the login has ended, and its pages are closing
    login_->attempt = std::make_unique<engine::CancellationSource>();
    engine::Detach(std::move(attempt), "a login", login_->attempt->GetLife());
}

std::unique_ptr<LoginService::CurrentLogin> LoginService::End() {
    std::unique_ptr<CurrentLogin> ended = std::move(login_);
    ended->EndLife();
    ended->attempt.reset();
    if (binding_.IsForedBindPhone()) binding_.CloseUI();
    if (ended->hasPages) AccountUI::Current().CloseLogin();
    return ended;
}

void LoginService::Succeed(const LoginLimitStatus& status) {
    AccountLog().Info("用户登录流程成功");
    const std::unique_ptr<CurrentLogin> ended = End();
    // CompleteLogin() notifies the SDK's modules of the login. This must happen before the callback
    // of the game, which uses these modules.
    const UserProfile profile = accounts_.CompleteLogin(status);
    ended->callable.InvokeSuccess(status.OAuth2Token(), profile);
}

void LoginService::Fail(const ServiceError& error) {
    AccountLog().Warning("用户登录流程失败 - {} - {}", error.Code, error.Message);
    const std::unique_ptr<CurrentLogin> ended = End();
    if (ended->previousToken)
        accounts_.RestoreToken(*ended->previousToken);
    else if (ended->hasPages)
        accounts_.LoadSavedToken();
    NotificationCenter::Default().Post(AccountNotifications::UserLoginFailure);
    ended->callable.InvokeFailure(error);
}

void LoginService::Cancel() {
    if (const auto ended = std::move(switch_))
        ended->callable.InvokeFailure(AccountSdkError::SwitchAccountFailed());
    if (login_) Fail(AccountSdkError::LoginCancelled());
}

void LoginService::FailAttempt(const ServiceError& error, const char* playerMessage) {
    AccountLog().Warning("登录失败 - {}, {}", error.Code, error.Message);
    NotificationCenter::Default().Post(AccountNotifications::InnerLoginFailure);
    const bool isCancelled = error.Code == AccountSdkError::BindCancelled().Code;
    if (!login_->isHeadless && !isCancelled)
        Toast(playerMessage ? playerMessage : error.Message, ToastStyle::Fail);
    if (!login_->hasPages) return Fail(error);
    InnerAnalysis::ReportButtonClickResClear(error.Code, error.Message);
}

void LoginService::ShowPage(const LoginUIPage& page, const ServiceError& errorWithoutPages) {
    login_->hasPages = AccountUI::Current().OpenLogin(page, *this);
    if (!login_->hasPages) Fail(errorWithoutPages);
}

// Functions that start a login: without pages if possible, otherwise on the login pages.

void LoginService::Login(LoginCallable callable) {
    if (Begin(std::move(callable))) Attempt([this] { return ChooseFlow(); });
}

engine::Task<> LoginService::ChooseFlow() {
    auto* configuration = ModuleRegister::Find<IRegisterConfiguration>();
    if (!configuration->IsUpdated()) {
        auto fetched = CallAsync<AppServerConfig>(
            [&](auto callable) { configuration->FetchServerConfig(std::move(callable)); });
        // If this request fails, the login continues without the configuration.
        co_await WithIndicator(std::move(fetched));
    }
    if (accounts_.CurrentInnerToken()) {
        accounts_.Settings.DisableAutoGuest();
        co_await VerifyInnerTokenFlow(true);
    } else if (accounts_.Settings.AutoGuestEnabled && !IsMainland()) {
        accounts_.Settings.DisableAutoGuest();
        co_await Authorize(LoginOptions::From(LoginOptions::Guest));
    } else {
        ShowPage({UILoginPageState::LoginSelectPage}, {-1, "当前没有可用的登录页面"});
    }
}

void LoginService::Login(const ILoginApiClass& api, LoginApiCallable callable) {
    CurrentLogin* login = Begin(callable.Wrapped<AccountSdkError>());
    if (!login) return;
    login->isHeadless = true;
    std::visit(
        [&](const auto& parameters) {
            if constexpr (requires { parameters.OnAccountCooldownInterrupt; })
                login->onCooldown = parameters.OnAccountCooldownInterrupt;
        },
        api);
    if (const auto* parameters = std::get_if<ApiLoginWithPassword>(&api))
        return LoginWithPassword(parameters->Account, parameters->Password);
    if (const auto* parameters = std::get_if<ApiLoginWithCode>(&api))
        return LoginWithCode(parameters->Account, parameters->Code);
    if (const auto* parameters = std::get_if<ApiLoginWithProvider>(&api))
        return Attempt([this, option = LoginOptions::From(parameters->Provider)] {
            return Authorize(option);
        });
    if (std::holds_alternative<ApiLoginWithGuest>(api))
        return Attempt([this] { return Authorize(LoginOptions::From(LoginOptions::Guest)); });

    const std::string sub = JWTHelper::GetSubValue(std::get<ApiLoginWithToken>(api).Token);
    const std::optional<InnerToken>& current = accounts_.CurrentInnerToken();
    const std::optional<LoginRecord> record = accounts_.Records.FindSub(sub);
    if (sub.empty() || (!record && !(current && current->Sub() == sub))) {
        AccountLog().Warning("没有找到指定的登录记录");
        return Fail(LoginApiError::AccessTokenExpired());
    }
    accounts_.TryToken(current && current->Sub() == sub ? InnerToken(*current) : record->Token);
    Attempt([this] { return VerifyInnerTokenFlow(false); });
}

// One function for each login method. The login pages call them, and so do logins without pages.

void LoginService::LoginWithPassword(const std::string& account, const std::string& password) {
    Attempt([=, this, hash = CryptoHelper::ComputeMD5Hash(password)] {
        return SendLogin(PostLoginWithPasswordRequest({account, hash}), account);
    });
}

void LoginService::LoginWithCode(const std::string& account, const std::string& code) {
    Attempt([=, this] { return SendLogin(PostLoginWithCodeRequest({account, code}), account); });
}

void LoginService::RegisterAndLogin(const std::string& account, const std::string& password,
                                    const std::string& code) {
    Attempt([=, this, hash = CryptoHelper::ComputeMD5Hash(password)] {
        return SendLogin(PostRegisterAccountRequest({account, hash, code}), account);
    });
}

void LoginService::LoginWithProviderOptions(const LoginOption& option, bool isUIClick) {
    Attempt([=, this] {
        return option.Provider == AccountProviders::MoblieCarrier ? LoginByOneTap(isUIClick)
                                                                  : Authorize(option);
    });
}

engine::Task<> LoginService::SendLogin(TovikRequestAbstract<LoginResult> request,
                                       std::string account) {
    NotificationCenter::Default().Post(AccountNotifications::WillInnerLogin);
    const Reply<LoginResult> result = co_await WithIndicator(SendAsync(request));
    if (!result) co_return FailAttempt(result.error);
    if (login_->hasPages) accounts_.Records.AddAccount(account);
    co_await HandleLoginResult(*result);
}

engine::Task<> LoginService::LoginByOneTap(bool isUIClick) {
    const Reply<MoblieCarrierAuthResult> carrierResult =
        co_await WithIndicator(CallAsync<MoblieCarrierAuthResult>([](auto callable) {
            NativeBridge::Instance().AccelerateLoginPage(std::move(callable));
        }));
    if (carrierResult && !carrierResult->IsUnavailable())
        co_return co_await Authorize(LoginOptions::From(LoginOptions::MoblieCarrier));

    const ServiceError error = carrierResult
                                   ? ServiceError{carrierResult->Code(), carrierResult->ResultMsg}
                                   : carrierResult.error;
    if (isUIClick) InnerAnalysis::ReportButtonClickResClear(error.Code, error.Message);
    if (!carrierResult) {
        Toast(fmt::format("[{}] {}", error.Code, error.Message), ToastStyle::Fail);
        NotificationCenter::Default().Post(AccountNotifications::InnerLoginFailure);
    } else {
        AccountLog().Warning("<预取号>当前设备状态无法使用一键登录，不发起原生调用");
        // The login page starts the first one-tap login automatically. If it fails, the player sees
        // no error, because they have not tapped anything.
        if (std::exchange(login_->hasOneTapFailed, true))
            Toast(OneTapUnavailable, ToastStyle::Fail);
        NotificationCenter::Default().Post(MoblieCarrierHelper::CloseLoginPage);
    }
}

engine::Task<> LoginService::Authorize(LoginOption option) {
    if (option.Id == LoginOptions::Guest && !login_->isHeadless && !login_->hasExpired) {
        if (const std::optional<LoginRecord> guest = accounts_.Records.FindGuest()) {
            accounts_.TryToken(guest->Token);
            co_return co_await VerifyInnerTokenFlow(false);
        }
    }
    for (int tries = 1;; ++tries) {
        const Reply<ProviderAuthorize> authorization =
            co_await WithIndicator(CallAsync<ProviderAuthorize>([&](auto callable) {
                NativeBridge::Instance().Authorize(option, std::move(callable));
            }));
        if (!authorization) {
            if (authorization.error.Code != AccountSdkError::ProviderAuthCancelled().Code)
                co_return FailAttempt(authorization.error,
                                      option.Provider == AccountProviders::MoblieCarrier
                                          ? OneTapUnavailable
                                          : nullptr);
            AccountLog().Info("第三方登录授权被取消");
            if (!login_->hasPages) co_return Fail(AccountSdkError::LoginCancelled());
            co_return InnerAnalysis::ReportButtonClickResClear(authorization.error.Code,
                                                               authorization.error.Message);
        }
        NotificationCenter::Default().Post(AccountNotifications::WillInnerLogin);
        const Reply<LoginResult> result =
            co_await WithIndicator(authorization->RequestLogin(option));
        if (result) co_return co_await HandleLoginResult(*result);
        if (result.error.Code != AccountSdkError::GuestInvalid().Code || tries == MaxGuestIds) {
            if (login_->isHeadless) Toast(result.error.Message, ToastStyle::Fail);
            co_return FailAttempt(result.error);
        }
        AccountLog().Info("需要重新生成游客标识符");
        // Shows the login page again, which can be hidden during a request. Otherwise, the player
        // would see no page after cancelling the next authorization.
        NotificationCenter::Default().Post(AccountNotifications::InnerLoginFailure);
        NativeBridge::Instance().RegenerateGuestId();
    }
}

engine::Task<> LoginService::HandleLoginResult(LoginResult result) {
    if (result.IsNeedBind && IsMainland()) {
        AccountLog().Warning("需要强制绑定手机号");
        if (!login_->hasPages) co_return FailAttempt({-1, "当前账号需要绑定手机号"});
        const Reply<LoginResult> bound = co_await binding_.ForcePhoneNumber(result.BindCode);
        if (!bound) co_return FailAttempt(bound.error);
        result = *bound;
    }
    const std::optional<InnerToken> token = result.Token();
    if (!token) co_return FailAttempt({-1, "登录结果缺少令牌"});
    accounts_.TryToken(*token);
    co_await VerifyInnerTokenFlow(false);
}

// Other functions that the login pages call.

void LoginService::PageChanged(const LoginUIPage& oldPage, const LoginUIPage& newPage) {
    AccountLog().Info("UI 跳转 {} -> {}", Number(oldPage.PageState), Number(newPage.PageState));
}

void LoginService::RetrievePassword(const std::string& account, const std::string& newPassword,
                                    const std::string& code, CodeCategory category) {
    const auto request = PostRetrievePasswordRequest(
        {account, code, Number(category), CryptoHelper::ComputeMD5Hash(newPassword)});
    Attempt([=, this]() -> engine::Task<> {
        const Reply<TovikVoid> reset = co_await WithIndicator(SendAsync(request));
        if (!reset) {
            AccountLog().Warning("密码重置失败 - {}, {}", reset.error.Code, reset.error.Message);
            co_return Toast(reset.error.Message, ToastStyle::Fail);
        }
        AccountLog().Info("密码重置成功");
        AccountUI::Current().OpenLogin({UILoginPageState::PwdLoginPage}, *this);
        Toast("密码重置成功，请重新登录", ToastStyle::Success);
    });
}

void LoginService::SendVerificationCode(const std::string& account, CodeCategory category,
                                        CodeAction action,
                                        std::function<void(SendCodeStatus)> status) {
    if (!login_) return;
    status(SendCodeStatus::Sending);
    const std::string postData = engine::JsonText({{"account", account},
                                                   {"code_category", Number(category)},
                                                   {"code_action", Number(action)}});
    const auto report = [postData](int code, const std::string& message) {
        InnerAnalysis::ReportButtonClickRes("验证码登录", "发送验证码", postData, code, message);
    };
    SendCode(account, category, action,
             {.Owner = login_->GetLife(),
              .OnSuccess =
                  [=] {
                      report(200, "{}");
                      if (!IsMainland())
                          Toast(Localized("account.message.code.send.succeeded"),
                                ToastStyle::Success);
                      status(SendCodeStatus::Finished);
                  },
              .OnFailure =
                  [=](const SendCodeSdkError& error) {
                      report(error.Code, error.Message);
                      Toast(Localized("account.message.code.send.failed"),
                            IsMainland() ? ToastStyle::Warning : ToastStyle::Fail);
                      status(SendCodeStatus::Failure);
                  }});
}

void LoginService::RevokeDeleteAccount() {
    Attempt([this]() -> engine::Task<> {
        const auto request = PostRevokeDeleteAccountRequest();
        const Reply<TovikVoid> revoked = co_await WithIndicator(SendAsync(request));
        if (!revoked) {
            AccountLog().Warning("撤销删除账号失败 - {}, {}", revoked.error.Code,
                                 revoked.error.Message);
            co_return Toast(revoked.error.Message, ToastStyle::Fail);
        }
        AccountLog().Info("撤销删除账号成功");
        co_await VerifyInnerTokenFlow(false);
    });
}

void LoginService::SwitchOther() {
    if (login_) AccountUI::Current().OpenLogin({UILoginPageState::LoginSelectPage}, *this);
}

void LoginService::OpenTermsOfUse() {
    OpenAgreement(&IRegisterAgreementService::GetTermsOfUseURL);
}
void LoginService::OpenPrivacyPolicy() {
    OpenAgreement(&IRegisterAgreementService::GetPrivacyProtocolURL);
}

void LoginService::OpenContactUs() {
    if (!sdk::OpenContactUs()) Toast("未接入客服服务，打开失败", ToastStyle::Fail);
}

std::vector<std::string> LoginService::GetAccounts() const {
    return accounts_.Records.GetAccounts();
}
void LoginService::DeleteSelectedAccount(const std::string& account) {
    accounts_.Records.RemoveAccount(account);
}

void LoginService::TryOpenMiniGame(const IMiniGameConfig& config) {
    NativeBridge::Instance().TryOpenMiniGame(config);
}

}  // namespace sdk

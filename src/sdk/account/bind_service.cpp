/*
 * Carries out account operations as coroutines and reports each result through the caller's
 * callbacks. A binding goes from Begin(), which admits one at a time, to Run(), which awaits a
 * function that returns a token, stores that token and refreshes the profile. Unbinding takes a
 * separate path that ignores isBinding_. The binding page calls the same functions, except during
 * a login that requires a phone number: there bindCode_ marks the pending login and forcedBinding_
 * hands its result to ForcePhoneNumber(). The account can change at every co_await, so the code
 * compares tokens or bind codes again after waiting.
 */
#include "sdk/account/bind_service.h"

#include "sdk/account/log.h"
#include "sdk/account/native_bridge.h"
#include "sdk/core/crypto_helper.h"
#include "sdk/core/requests.h"

namespace sdk {
namespace {

// Looks up the platform module on each call and uses it without a null check, so the module must
// be registered before the first login or fetch.
auto BindInfoRequest() {
    const auto* platform = ModuleRegister::Find<IRegisterNativePlatformInfo>();
    return GetAccountBindInfoRequest({platform->CodeName(), IsMainland()});
}

// Callers must name T, since it cannot be deduced from the error. The other members of the reply
// keep their defaults.
template <class T>
Reply<T> Failure(const ServiceError& error) {
    return {.error = error};
}

}  // namespace

void BindService::Initialize() {
    // The account service expects this request after each login. The response is not needed.
    NotificationCenter::Default().AddObserver(*this, AccountNotifications::UserLoginSuccess, [] {
        ModuleRegister::Find<IRegisterNetwork>()->Send(BindInfoRequest(), {});
    });
}

// Functions that bind a phone number, an email address or a provider's account.

void BindService::Begin(BindCallable callable, Bind bind) {
    // A second request is dropped without calling either callback, so a caller must not wait for
    // one. isBinding_ stays true until Run() has its result.
    if (isBinding_) {
        AccountLog().Warning("已有绑定账号正在进行中，请等待完成。");
        return;
    }
    if (!accounts_.CurrentUserProfile()) return callable.InvokeFailure({401, "当前未登录账号"});
    isBinding_ = true;
    // Run() uses members of this service after each wait, so the task is tied to the life of the
    // service.
    engine::Detach(Run(std::move(callable), std::move(bind)), "binding an account", GetLife());
}

// Takes both parameters by value because the coroutine frame must own them: the function in `bind`
// holds the captured arguments while its task is suspended.
engine::Task<> BindService::Run(BindCallable callable, Bind bind) {
    AccountLog().Info("开始绑定账号流程");
    // Read before the binding starts, because the refreshed profile may no longer be that of a
    // guest. The success callback uses it to tell whether a guest became a user.
    const bool isGuest = accounts_.CurrentUserProfile()->IsGuest;
    const Reply<InnerToken> token = co_await bind(*accounts_.CurrentInnerToken());
    // Starts with the failure that applies if nothing below replaces it: the error of the binding
    // itself or, if that returned a token, AccountChanged(). Only the refresh can turn it into a
    // success.
    Reply<UserProfile> profile = Failure<UserProfile>(token.error);
    if (token) profile.error = AccountChanged();
    // Updates the account only if it is still logged in. If the player has logged out or started
    // another login meanwhile, the caller receives the error AccountChanged().
    if (token && accounts_.IsCurrent(*token) && accounts_.CurrentUserProfile()) {
        // Stores the new token with the existing profile first, so that the refresh runs with the
        // new token as the current one.
        accounts_.SetCurrent(*token, *accounts_.CurrentUserProfile());
        profile = co_await accounts_.RefreshUserProfile();
    }
    // Reset before the callbacks, so that a callback can start the next binding at once.
    isBinding_ = false;
    if (profile) {
        AccountLog().Info("绑定账号成功 - {}", profile->ID);
        callable.InvokeSuccess(*profile, isGuest);
    } else {
        AccountLog().Warning("绑定账号失败 - {} - {}", profile.error.Code, profile.error.Message);
        callable.InvokeFailure(profile.error);
    }
}

void BindService::BindEmailOrPhone(const std::string& number, const std::string& password,
                                   const std::string& code, BindCallable callable) {
    // These checks come before Begin(), so bad input is reported even while another binding is
    // running, and it never occupies isBinding_.
    if (const auto error = CheckAccount(number)) return callable.InvokeFailure(*error);
    if (!IsMainland() && password.empty())
        return callable.InvokeFailure(BindAccountSdkError::NoPassword());
    // Copies the strings into the function, because the references of the caller may be gone when
    // the task runs.
    Begin(std::move(callable), [=, this](const InnerToken& oldToken) {
        return BindNumber(oldToken, number, password, code);
    });
}

// Sends the binding request, then obtains a token for the new login method. The mainland request
// carries no password; the overseas one carries its MD5 hash.
engine::Task<Reply<InnerToken>> BindService::BindNumber(InnerToken oldToken, std::string number,
                                                        std::string password, std::string code) {
    const auto request =
        IsMainland()
            ? PostBindPhoneRequest({number, code})
            : PostBindAccountRequest({number, CryptoHelper::ComputeMD5Hash(password), code});
    const Reply<TovikVoid> bound = co_await SendAsync(request);
    if (!bound) co_return Failure<InnerToken>(bound.error);
    // The player may have logged out during the request. The name then comes from an empty profile
    // instead of a missing one.
    co_return co_await accounts_.RefreshCategory(
        oldToken, BoundLoginCategory(),
        accounts_.CurrentUserProfile().value_or(UserProfile()).DispalyName);
}

void BindService::BindProvider(AccountProviders provider, BindCallable callable) {
    Begin(std::move(callable),
          [=, this](const InnerToken& oldToken) { return BindProvider(oldToken, provider); });
}

// Runs in three steps: the provider authorizes the player, the account service binds that
// identity, and the token is renewed if the login method changes. An error in any step ends the
// binding.
engine::Task<Reply<InnerToken>> BindService::BindProvider(InnerToken oldToken,
                                                          AccountProviders provider) {
    const LoginOption option = LoginOptions::From(provider);
    AccountLog().Info("开始绑定 {} 账号", option.ToString());
    // The lambda may refer to `option` because it lives in the coroutine frame, which persists
    // while the provider's page is open.
    const Reply<ProviderAuthorize> identity = co_await CallAsync<ProviderAuthorize>(
        [&](auto callable) { NativeBridge::Instance().Authorize(option, std::move(callable)); });
    // A player who cancels at the provider has cancelled the binding, so that one error is
    // replaced by BindCancelled(). Other errors pass through unchanged.
    if (!identity)
        co_return Failure<InnerToken>(identity.error.Code ==
                                              AccountSdkError::ProviderAuthCancelled().Code
                                          ? AccountSdkError::BindCancelled()
                                          : identity.error);
    // Authorization can take long. Without this check, the provider's account could be bound after
    // the player has switched to another account.
    if (!accounts_.IsCurrent(oldToken)) co_return Failure<InnerToken>(AccountChanged());
    const Reply<TovikVoid> bound = co_await identity->RequestBind(provider);
    if (!bound) co_return Failure<InnerToken>(bound.error);
    // Players who log in with a phone number or an email address keep this login method, and
    // therefore also their token.
    const std::int32_t category = oldToken.Category();
    // The current token is read only after IsCurrent() has confirmed the account. For example, a
    // player logged in by phone who binds WeChat gets the same token back, and Run() then just
    // refreshes the profile. A guest continues below and gets a token for the category of the
    // provider.
    if (accounts_.IsCurrent(oldToken) &&
        (category == LoginOptions::Phone || category == LoginOptions::Email))
        co_return Reply<InnerToken>{*accounts_.CurrentInnerToken(), {}, true};
    co_return co_await accounts_.RefreshCategory(oldToken, option.Id, identity->Text("nickName"));
}

// Functions that fetch and remove bindings.

void BindService::FetchBindInfo(BindStatusCallable callable) {
    // Both lambdas hold their own copy of the callable and do not use this service. The callable
    // itself checks whether its owner has ended.
    ModuleRegister::Find<IRegisterNetwork>()->Send(
        BindInfoRequest(),
        ResultCallable<BindInfo>{.OnSuccessCallable =
                                     [callable](const BindInfo& info) {
                                         AccountLog().Info("获取绑定状态成功");
                                         callable.InvokeSuccess(BindStatus(info));
                                     },
                                 .OnFailureCallable =
                                     [callable](const ServiceError& error) {
                                         AccountLog().Warning("获取绑定状态失败 - {} - {}",
                                                              error.Code, error.Message);
                                         callable.InvokeFailure(error);
                                     }});
}

void BindService::UnBindProvider(AccountProviders provider, UnbindCallable callable) {
    // The request to unbind needs the ID of the binding, which only the account service knows, so
    // the bindings are fetched first. A missing entry and an empty ID both give NoSuchBindInfo().
    FetchBindInfo({.Owner = GetLife(),
                   .OnSuccess =
                       [=, this](const BindStatus& status) {
                           const BindStatusItem* item = status.GetBindInfoByCategory(provider);
                           if (item && !item->ID.empty()) return UnBindProvider(item->ID, callable);
                           callable.InvokeFailure(BindAccountSdkError::NoSuchBindInfo());
                       },
                   .OnFailure = [callable](const auto& error) { callable.InvokeFailure(error); }});
}

void BindService::UnBindProvider(const std::string& bindId, UnbindCallable callable) {
    engine::Detach(UnBind(bindId, std::move(callable)), "unbinding an account", GetLife());
}

// `bindId` is a copy because the caller passes a reference into the fetched status, which does not
// outlive the callback.
engine::Task<> BindService::UnBind(std::string bindId, UnbindCallable callable) {
    AccountLog().Info("发起解绑账号 - {}", bindId);
    const InnerToken oldToken = accounts_.CurrentInnerToken().value_or(InnerToken());
    const auto request = PostUnBindAccountRequest({bindId});
    ServiceError error;
    // Each step runs only if the one before it succeeded, and the first error is kept. An error
    // from the token or the profile is therefore reported as a failure although the service has
    // already removed the binding.
    if (const Reply<TovikVoid> unbound = co_await SendAsync(request); !unbound) {
        error = unbound.error;
    } else if (const Reply<InnerToken> token =
                   co_await accounts_.RefreshCategory(oldToken, BoundLoginCategory());
               !token) {
        error = token.error;
    } else if (const Reply<UserProfile> profile = co_await accounts_.RefreshUserProfile();
               !profile) {
        error = profile.error;
    } else {
        AccountLog().Info("解绑账号成功: {}", bindId);
        co_return callable.InvokeSuccess();
    }
    AccountLog().Warning("解绑账号失败 - {} - {}", error.Code, error.Message);
    callable.InvokeFailure(error);
}

// Functions that the binding page calls, or that open it.

engine::Task<Reply<LoginResult>> BindService::ForcePhoneNumber(std::string bindCode) {
    AccountLog().Info("开始强制绑定手机号流程");
    // Must be set before the page opens, since IsForedBindPhone() derives its answer from this
    // code.
    bindCode_ = std::move(bindCode);
    // A fresh source, so that the result of an earlier login cannot complete this one.
    forcedBinding_ = {};
    // If the page cannot open, no player action would ever complete the source. CloseUI()
    // completes it with BindCancelled(), which ends the wait below.
    if (!AccountUI::Current().OpenBind(CodeCategory::Phone, *this)) CloseUI();
    co_return co_await forcedBinding_.Wait();
}

void BindService::ExecuteBindAccountFromUI() {
    AccountUI::Current().OpenBind(CurrentCodeCategory(), *this);
}

void BindService::CloseUI() {
    AccountLog().Info("绑定流程被取消");
    AccountUI::Current().CloseBind();
    // Clearing the code also makes a forced request that is still running discard its reply.
    bindCode_.clear();
    forcedBinding_.SetResult(Failure<LoginResult>(AccountSdkError::BindCancelled()));
}

void BindService::ForedBindAccountWithPhone(const std::string& phoneNumber, const std::string& code,
                                            std::function<void(const ServiceError&)> onFailure) {
    // Passes the lambda itself rather than its task, because the coroutine reads its captures from
    // the lambda object, which has to outlive every suspension.
    engine::Detach(
        [=, this, bindCode = bindCode_]() -> engine::Task<> {
            const auto request = PostForedBindAccountRequest({phoneNumber, bindCode, code});
            Reply<LoginResult> login;
            {
                // The inner block removes the indicator before the message or the callbacks
                // follow.
                const LoadingIndicator indicator;
                login = co_await SendAsync(request);
            }
            // The codes also differ if another login has opened the page since. In both cases the
            // reply belongs to a finished attempt, so not even onFailure is called.
            if (bindCode_ != bindCode) co_return;  // the player has closed the page
            // The page, bindCode_ and the waiting login all stay as they are, so the player can
            // correct the input and try again.
            if (!login) {
                AccountLog().Warning("强制绑定手机号失败 - {} - {}", login.error.Code,
                                     login.error.Message);
                AccountUI::Current().Toast(login.error.Message, ToastStyle::Fail);
                if (onFailure) onFailure(login.error);
                co_return;
            }
            AccountLog().Info("强制绑定手机号成功");
            // Does not use CloseUI(), which would complete the login with BindCancelled() instead
            // of this reply.
            AccountUI::Current().CloseBind();
            bindCode_.clear();
            forcedBinding_.SetResult(login);
        },
        "binding a phone number", GetLife());
}

void BindService::BindAccountWithPhone(const std::string& phoneNumber, const std::string& code) {
    // The password can be empty because the mainland request does not contain one.
    BindFromPage(phoneNumber, "", code);
}
void BindService::BindAccountWithEmail(const std::string& email, const std::string& password,
                                       const std::string& code) {
    BindFromPage(email, password, code);
}

void BindService::SendVerificationCode(const std::string& account, CodeCategory category,
                                       CodeAction action,
                                       std::function<void(SendCodeStatus)> status) {
    // Reported before the request starts, so that Sending cannot arrive after the final status.
    status(SendCodeStatus::Sending);
    SendCode(account, category, action,
             {.Owner = GetLife(),
              .OnSuccess = [status] { status(SendCodeStatus::Finished); },
              .OnFailure =
                  [status](const SendCodeSdkError& error) {
                      AccountUI::Current().Toast(error.Message, ToastStyle::Fail);
                      status(SendCodeStatus::Failure);
                  }});
}

void BindService::BindFromPage(const std::string& number, const std::string& password,
                               const std::string& code) {
    // The callbacks share the indicator, so it lasts until the last copy of them is destroyed. It
    // therefore also disappears if Begin() ignores the request and calls neither.
    const auto indicator = std::make_shared<LoadingIndicator>();
    BindEmailOrPhone(
        number, password, code,
        {.OnSuccess = [indicator](const UserProfile&, bool) { AccountUI::Current().CloseBind(); },
         .OnFailure =
             [indicator](const BindAccountSdkError& error) {
                 AccountUI::Current().Toast(error.Message, ToastStyle::Fail);
             }});
}

}  // namespace sdk

// The interface of the account module: logs players in, and binds, switches and deletes accounts. A
// login returns an AccessToken for the game's own servers. The pages are behind account_ui.h.
//
//   AccountService::PreRegisterModule();                    // at program start
//   TovikAccount::Login({.Owner = GetLife(), .OnSuccess = ..., .OnFailure = ...});
//   TovikAccount::API().Login(ApiLoginWithGuest(), {...});  // for games with their own pages
#pragma once

#include <cstdint>
#include <string>

#include "sdk/account/bind_info.h"
#include "sdk/account/callables.h"
#include "sdk/account/codes.h"
#include "sdk/account/login_api.h"
#include "sdk/account/user_profile.h"

namespace sdk {

class AccountService;
struct AccountSettings;
struct IMiniGameConfig;

// For games with their own pages.
class TovikAccountAPI {
  public:
    void Login(const ILoginApiClass& api, LoginApiCallable callable) const;
    // Creates an account without logging in.
    void RegisterAccount(const std::string& account, const std::string& password,
                         const std::string& code, RegisterCallable callable) const;
    void RetrieveAccount(const std::string& account, const std::string& newPassword,
                         const std::string& code, RetrieveCallable callable) const;
    // For players who are not logged in. The action must be Login, Signup or ChangePassword.
    void SendSmsCode(const std::string& account, CodeAction action,
                     SendCodeCallable callable) const;
    // For the current account, or for a number or address that will be bound to it.
    void SendSmsCode(const std::string& account, SendCodeType type,
                     SendCodeCallable callable) const;

    // The password is required only overseas.
    void Bind(const std::string& account, const std::string& password, const std::string& code,
              BindCallable callable) const;
    void Bind(AccountProviders provider, BindCallable callable) const;
    // Confirms a new phone number or email address with the code that was sent to it. The account
    // service then changes it.
    void ChangeBindVerify(const std::string& account, const std::string& code,
                          VerifyCodeCallable callable) const;
    // Call this before Unbind(), with the code sent to the current phone number or email address.
    void UnbindVerify(const std::string& account, const std::string& code,
                      VerifyCodeCallable callable) const;
    void Unbind(AccountProviders provider, UnbindCallable callable) const;

    // Logs the player out and requests a deletion, which can be revoked until the deadline.
    void DeleteAccount(const std::string& code, DeleteAccountCallable callable) const;
    void RevokeDeleteAccount(RevokeDeleteAccountCallable callable) const;
};

struct TovikAccount {
    static constexpr const char* Version = "2.6.5";

    // Logs in with the saved token, as a guest (overseas, if enabled) or through the login pages.
    static void Login(LoginCallable callable);
    static void Logout();
    static const TovikAccountAPI& API();
    static AccountSettings& Settings();
    static void FetchBindInfo(BindStatusCallable callable);
    static void OpenWechatMiniGame(const IMiniGameConfig& config);
    static bool DebugLog();
    static void SetDebugLog(bool enable);

    // Throws if the SDK has not been started.
    static AccountService& Manager();
};

}  // namespace sdk

// The functions of the account module for games: logs players in, and binds and deletes accounts. A
// successful login returns an AccessToken, with which the game logs in to its own servers.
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

// The functions for games that have their own pages for logins and accounts.
class TovikAccountAPI {
  public:
    void Login(const ILoginApiClass& api, LoginApiCallable callable) const;
    // Creates an account without logging in.
    void RegisterAccount(const std::string& account, const std::string& password,
                         const std::string& code, RegisterCallable callable) const;
    // Replaces a forgotten password.
    void RetrieveAccount(const std::string& account, const std::string& newPassword,
                         const std::string& code, RetrieveCallable callable) const;
    // Sends a code to a player who is not logged in. The action must be Login, Signup or
    // ChangePassword.
    void SendSmsCode(const std::string& account, CodeAction action,
                     SendCodeCallable callable) const;
    // Sends a code to a player who is logged in. `account` is the phone number or email address to
    // bind or to confirm; it is not used for the type DeleteAccount.
    void SendSmsCode(const std::string& account, SendCodeType type,
                     SendCodeCallable callable) const;

    // Binds a phone number on the mainland, or an email address overseas. The password is used only
    // overseas.
    void Bind(const std::string& account, const std::string& password, const std::string& code,
              BindCallable callable) const;
    void Bind(AccountProviders provider, BindCallable callable) const;
    // Replaces the account's phone number or email address with `account`. The code must have been
    // sent to the new one.
    void ChangeBindVerify(const std::string& account, const std::string& code,
                          VerifyCodeCallable callable) const;
    // Must be called before Unbind(), with a code that was sent to the current phone number or
    // email address.
    void UnbindVerify(const std::string& account, const std::string& code,
                      VerifyCodeCallable callable) const;
    void Unbind(AccountProviders provider, UnbindCallable callable) const;

    // Requests the deletion of the account and logs the player out. The callable receives the time
    // at which the account is deleted. Until then, the deletion can be revoked.
    void DeleteAccount(const std::string& code, DeleteAccountCallable callable) const;
    void RevokeDeleteAccount(RevokeDeleteAccountCallable callable) const;
};

struct TovikAccount {
    static constexpr const char* Version = "2.6.5";

    // Logs in with the saved token of the last login. Without one, creates a guest account (only
    // overseas, see AccountSettings::AutoGuestEnabled) or opens the login pages.
    static void Login(LoginCallable callable);
    static void Logout();
    static const TovikAccountAPI& API();
    static AccountSettings& Settings();
    static void FetchBindInfo(BindStatusCallable callable);
    static void OpenWechatMiniGame(const IMiniGameConfig& config);
    static bool DebugLog();
    static void SetDebugLog(bool enable);

    // Returns the account module. Throws if the SDK has not been started.
    static AccountService& Manager();
};

}  // namespace sdk

// The door of the account room. It logs players in with the maker's accounts, binds, switches and
// deletes these, and keeps what minors may play. It knows nothing of how pages look (account_ui.h)
// nor of the game's own servers, which take the AccessToken that a login yields.
//
//   AccountService::PreRegisterModule();                    // with the program
//   TovikAccount::Login({.Owner = GetLife(), .OnSuccess = ..., .OnFailure = ...});
//   TovikAccount::API().Login(ApiLoginWithGuest(), {...});  // for a game with pages of its own
//
// Each call that is taken is answered once.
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

// What a game does that draws its own pages.
class TovikAccountAPI {
  public:
    void Login(const ILoginApiClass& api, LoginApiCallable callable) const;
    // Registers, without logging in.
    void RegisterAccount(const std::string& account, const std::string& password,
                         const std::string& code, RegisterCallable callable) const;
    void RetrieveAccount(const std::string& account, const std::string& newPassword,
                         const std::string& code, RetrieveCallable callable) const;
    // To somebody who is not logged in: Login, Signup or ChangePassword.
    void SendSmsCode(const std::string& account, CodeAction action,
                     SendCodeCallable callable) const;
    // To the account that is logged in, or is to be bound to it.
    void SendSmsCode(const std::string& account, SendCodeType type,
                     SendCodeCallable callable) const;

    // The password is needed overseas only.
    void Bind(const std::string& account, const std::string& password, const std::string& code,
              BindCallable callable) const;
    void Bind(AccountProviders provider, BindCallable callable) const;
    // The account's new number or address; the service changes it once the code is right.
    void ChangeBindVerify(const std::string& account, const std::string& code,
                          VerifyCodeCallable callable) const;
    // Before an Unbind: the code that the account's present number or address was sent.
    void UnbindVerify(const std::string& account, const std::string& code,
                      VerifyCodeCallable callable) const;
    void Unbind(AccountProviders provider, UnbindCallable callable) const;

    // The account goes for good at the deadline, until which that can be taken back. The player is
    // logged out.
    void DeleteAccount(const std::string& code, DeleteAccountCallable callable) const;
    void RevokeDeleteAccount(RevokeDeleteAccountCallable callable) const;
};

struct TovikAccount {
    static constexpr const char* Version = "2.6.5";

    // With pages, or by itself when somebody is remembered.
    static void Login(LoginCallable callable);
    static void Logout();
    static const TovikAccountAPI& API();
    static AccountSettings& Settings();
    static void FetchBindInfo(BindStatusCallable callable);
    static void OpenWechatMiniGame(const IMiniGameConfig& config);
    static bool DebugLog();
    static void SetDebugLog(bool enable);

    // Throws before the SDK is started.
    static AccountService& Manager();
};

}  // namespace sdk

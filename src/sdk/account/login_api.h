// For games with their own login pages: the parameters of a login, one struct for each method.
//
//   TovikAccount::API().Login(ApiLoginWithCode{.Account = phone, .Code = code}, {...});
#pragma once

#include <functional>
#include <string>
#include <variant>

#include "sdk/account/callables.h"
#include "sdk/account/login_options.h"

namespace sdk {

// Called during a login if the player has requested the deletion of the account. The game asks the
// player whether to keep the account. If so, the game calls TovikAccountAPI::RevokeDeleteAccount()
// and then continueLogin; otherwise it calls breakLogin.
using RevokeDeleteAccountDelegate =
    std::function<void(std::function<void()> continueLogin, std::function<void()> breakLogin)>;

struct ApiLoginWithPassword {
    std::string Account;
    std::string Password;
    RevokeDeleteAccountDelegate OnAccountCooldownInterrupt = nullptr;
};

struct ApiLoginWithCode {
    std::string Account;
    std::string Code;
    RevokeDeleteAccountDelegate OnAccountCooldownInterrupt = nullptr;
};

struct ApiLoginWithGuest {};

struct ApiLoginWithProvider {
    AccountProviders Provider = AccountProviders::Unknown;
    RevokeDeleteAccountDelegate OnAccountCooldownInterrupt = nullptr;
};

// Logs in to an account that is saved on this device. `Token` can be any token that the account
// service has issued for it, even an expired one.
struct ApiLoginWithToken {
    std::string Token;
    RevokeDeleteAccountDelegate OnAccountCooldownInterrupt = nullptr;
};

using ILoginApiClass = std::variant<ApiLoginWithPassword, ApiLoginWithCode, ApiLoginWithProvider,
                                    ApiLoginWithGuest, ApiLoginWithToken>;

}  // namespace sdk

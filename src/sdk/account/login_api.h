// The parameters of logins for games with their own login pages, one struct for each login method:
//
//   TovikAccount::API().Login(ApiLoginWithCode{.Account = phone, .Code = code}, {...});
#pragma once

#include <functional>
#include <string>
#include <variant>

#include "sdk/account/callables.h"
#include "sdk/account/login_options.h"

namespace sdk {

// Called if the account is about to be deleted. The game asks the player whether to keep it. If so,
// it revokes the deletion and then calls continueLogin; otherwise it calls breakLogin.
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

// Logs in to an account saved on this device, identified by any of its earlier tokens.
struct ApiLoginWithToken {
    std::string Token;
    RevokeDeleteAccountDelegate OnAccountCooldownInterrupt = nullptr;
};

using ILoginApiClass = std::variant<ApiLoginWithPassword, ApiLoginWithCode, ApiLoginWithProvider,
                                    ApiLoginWithGuest, ApiLoginWithToken>;

}  // namespace sdk

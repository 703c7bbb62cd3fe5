// What a game fills in that draws its own login pages: one of these for each way to log in.
//
//   TovikAccount::API().Login(ApiLoginWithCode{.Account = phone, .Code = code}, {...});
#pragma once

#include <functional>
#include <string>
#include <variant>

#include "sdk/account/callables.h"
#include "sdk/account/login_options.h"

namespace sdk {

// The account is to be deleted soon. The game asks the player whether that is to be taken back, and
// calls one of the two: the first, once it is, goes on with the login; the second ends it.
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

// An account that this device remembers, by a token that it once had.
struct ApiLoginWithToken {
    std::string Token;
    RevokeDeleteAccountDelegate OnAccountCooldownInterrupt = nullptr;
};

using ILoginApiClass = std::variant<ApiLoginWithPassword, ApiLoginWithCode, ApiLoginWithProvider,
                                    ApiLoginWithGuest, ApiLoginWithToken>;

}  // namespace sdk

// The verification codes that confirm everything about an account: by SMS on the mainland, by mail
// overseas.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "sdk/account/callables.h"

namespace sdk {

// What the game wants a code for.
enum class SendCodeType {
    BindAccount = 1,
    VerifyAccount = 2,  // the new one, when the number or address changes
    VerifyCurrentAccount = 3,
    DeleteAccount = 4,
};

// What the account service calls it.
enum class CodeAction : std::int32_t {
    Login = 1,
    Signup = 2,
    BindEmail = 10,
    ChangePhone = 11,
    ChangePassword = 12,
    ConfirmPhone = 13,
    ConfirmEmail = 15,
    GuestBindEmail = 16,
    DeleteAccount = 17,
    LoginBindAccount = 18,
    ConfirmCurrentEmail = 21,
    ConfirmCurrentPhone = 22,
};
enum class CodeCategory : std::int32_t { Phone = 1, Email = 2 };

// As the service is sent it.
template <class Enum>
std::int64_t Number(Enum value) {
    return static_cast<std::int64_t>(value);
}

bool IsMainland();
// The way in which codes travel in this region.
CodeCategory CurrentCodeCategory();
// What is wrong with a phone number on the mainland, or with an address overseas.
std::optional<BindAccountSdkError> CheckAccount(const std::string& number);

void SendCode(const std::string& number, SendCodeType type, SendCodeCallable callable);
// To the account that is logged in.
void SendCode(SendCodeType type, SendCodeCallable callable);
// For those who are not logged in yet.
void SendCode(const std::string& number, CodeCategory category, CodeAction action,
              SendCodeCallable callable);

// VerifyAccount and VerifyCurrentAccount only: the other codes go with the request that they
// confirm.
void VerifyCode(const std::string& number, const std::string& code, SendCodeType type,
                VerifyCodeCallable callable);

}  // namespace sdk

// Sends and checks the verification codes that confirm changes to an account. They are sent by SMS
// on the mainland and by email overseas.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "sdk/account/callables.h"

namespace sdk {

// The purpose of a code, as the game states it.
enum class SendCodeType {
    BindAccount = 1,
    VerifyAccount = 2,  // the new number or address, before a change
    VerifyCurrentAccount = 3,
    DeleteAccount = 4,
};

// The purpose of a code and the way it is sent, as the account service expects them.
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

// Returns an enum value as the number that requests contain.
template <class Enum>
std::int64_t Number(Enum value) {
    return static_cast<std::int64_t>(value);
}

bool IsMainland();
// Returns how codes are sent in this region.
CodeCategory CurrentCodeCategory();
// Returns what is wrong with a phone number (mainland) or email address (overseas), if anything.
std::optional<BindAccountSdkError> CheckAccount(const std::string& number);

void SendCode(const std::string& number, SendCodeType type, SendCodeCallable callable);
// Sends the code to the account that is logged in.
void SendCode(SendCodeType type, SendCodeCallable callable);
// Works without a login.
void SendCode(const std::string& number, CodeCategory category, CodeAction action,
              SendCodeCallable callable);

// Accepts only VerifyAccount and VerifyCurrentAccount. Other codes are sent with the request that
// they confirm.
void VerifyCode(const std::string& number, const std::string& code, SendCodeType type,
                VerifyCodeCallable callable);

}  // namespace sdk

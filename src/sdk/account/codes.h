// Requests and checks verification codes. The account service sends a code to the player's phone
// number (mainland) or email address (overseas). With the code, the player confirms a login or a
// change of the account.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "sdk/account/callables.h"

namespace sdk {

// The purpose of a code. The game passes it to the functions below.
enum class SendCodeType {
    BindAccount = 1,
    VerifyAccount = 2,         // confirms a new phone number or email address
    VerifyCurrentAccount = 3,  // confirms the current number or address
    DeleteAccount = 4,
};

// The purpose of a code, and how the code is sent. The SDK uses these values in its requests to the
// account service.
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
// Returns whether this region sends codes by phone or by email.
CodeCategory CurrentCodeCategory();
// Checks the format of a phone number (mainland) or email address (overseas). Returns the error, or
// an empty value if it is correct.
std::optional<BindAccountSdkError> CheckAccount(const std::string& number);

// Sends a code to a phone number or email address that the player wants to bind or to confirm.
void SendCode(const std::string& number, SendCodeType type, SendCodeCallable callable);
// Sends a code to the phone number or email address of the player who is logged in.
void SendCode(SendCodeType type, SendCodeCallable callable);
// Sends a code for a purpose of the account service. Also works if no player is logged in.
void SendCode(const std::string& number, CodeCategory category, CodeAction action,
              SendCodeCallable callable);

// Checks a code that the player has entered. The type must be VerifyAccount or
// VerifyCurrentAccount. Other codes are not checked separately, but sent with the request that they
// confirm.
void VerifyCode(const std::string& number, const std::string& code, SendCodeType type,
                VerifyCodeCallable callable);

}  // namespace sdk

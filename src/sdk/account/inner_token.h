// The token that identifies a player to the account service. It stays inside the SDK; the game
// receives an AccessToken instead.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/files/record_names.h"

namespace sdk {

// Reads the contents of a JSON Web Token. Does not check its signature.
struct JWTHelper {
    static std::string JwtToJson(const std::string& jwt);          // empty if invalid
    static std::string GetSubValue(const std::string& jwt);        // empty if missing
    static std::int32_t GetLoginCategory(const std::string& jwt);  // -1 if missing
};

struct InnerToken {
    std::string Value;  // secret, like RefreshToken
    std::string RefreshToken;
    std::int64_t ExpiresIn = 0;

    std::string Sub() const { return JWTHelper::GetSubValue(Value); }
    std::int32_t Category() const { return JWTHelper::GetLoginCategory(Value); }
};
RECORD_NAMES(InnerToken, (Value, "access_token"), (RefreshToken, "refresh_token"),
             (ExpiresIn, "expires_in"))

// The account service's response to a login.
struct LoginResult {
    bool IsNeedBind = false;  // a phone number must be bound first, with BindCode
    std::string BindCode;
    bool NewUser = false;
    std::string TokenValue;
    std::string RefreshToken;
    std::int64_t ExpiresIn = 0;

    std::optional<InnerToken> Token() const {
        if (TokenValue.empty()) return {};
        return InnerToken{TokenValue, RefreshToken, ExpiresIn};
    }
};
RECORD_NAMES(LoginResult, (IsNeedBind, "bind_account"), (BindCode, "bind_account_code"),
             (NewUser, "is_register"), (TokenValue, "access_token"),
             (RefreshToken, "refresh_token"), (ExpiresIn, "expires_in"))

}  // namespace sdk

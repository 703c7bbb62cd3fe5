// The token by which the maker's account service knows a player. It stays inside the SDK; the game
// gets an AccessToken of its own.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/files/record_names.h"

namespace sdk {

// Reads what a token of three parts says of its owner. Nothing here checks whether it is genuine.
struct JWTHelper {
    static std::string JwtToJson(const std::string& jwt);          // empty if it is none
    static std::string GetSubValue(const std::string& jwt);        // empty if it has none
    static std::int32_t GetLoginCategory(const std::string& jwt);  // -1 if it has none
};

struct InnerToken {
    std::string Value;  // secret, as is the next
    std::string RefreshToken;
    std::int64_t ExpiresIn = 0;

    std::string Sub() const { return JWTHelper::GetSubValue(Value); }
    std::int32_t Category() const { return JWTHelper::GetLoginCategory(Value); }
};
RECORD_NAMES(InnerToken, (Value, "access_token"), (RefreshToken, "refresh_token"),
             (ExpiresIn, "expires_in"))

// What the service says to a login.
struct LoginResult {
    bool IsNeedBind = false;  // a phone number first, with this code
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

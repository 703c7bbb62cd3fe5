// The login token for requests to the account service. Only the SDK uses it; the game receives an
// AccessToken (user_profile.h) for its own servers.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/files/record_names.h"

namespace sdk {

// Reads the data in a JSON Web Token, without checking its signature.
struct JWTHelper {
    // Returns an empty string if the token is invalid.
    static std::string JwtToJson(const std::string& jwt);
    // Returns "sub", which identifies the account. Empty if the token does not contain it.
    static std::string GetSubValue(const std::string& jwt);
    // Returns the login method (login_options.h), -1 if the token does not contain it.
    static std::int32_t GetLoginCategory(const std::string& jwt);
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
    // Whether the player must bind a phone number first. The response then contains BindCode in
    // place of the tokens.
    bool IsNeedBind = false;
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

// The response of the account service to the last request of a login: whether the account may play.
#pragma once

#include "sdk/account/user_profile.h"

namespace sdk {

enum class VerifyLimitType : std::int32_t {
    Failed = 0,
    Success = 1,
    AllowFailed = 1000,
    AccountInCooldownFailed = 2002,  // the player has requested the deletion of the account
    RealnameVerifyFailed = 2003,
    AccountBannedFailed = 2004,
};

struct LoginLimitStatus : UserProfile {
    std::int32_t StatusCode = 0;
    std::string RetMessage;
    std::string AccessTokenValue;
    std::int64_t ExpiresIn = 0;

    // Returns Failed if the code is unknown, or if a successful response contains no token.
    VerifyLimitType Status() const;
    AccessToken OAuth2Token() const { return {AccessTokenValue, ExpiresIn}; }
};
RECORD_NAMES_AND(LoginLimitStatus, UserProfile, (StatusCode, "ret_code"),
                 (RetMessage, "ret_message"), (AccessTokenValue, "oauth_access_token"),
                 (ExpiresIn, "expires_in"))

}  // namespace sdk

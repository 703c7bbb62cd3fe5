#include "sdk/account/login_limit_status.h"

namespace sdk {

VerifyLimitType LoginLimitStatus::Status() const {
    using enum VerifyLimitType;
    const auto status = static_cast<VerifyLimitType>(StatusCode);
    switch (status) {
        case Success:
            return AccessTokenValue.empty() ? Failed : Success;
        case AllowFailed:
        case AccountInCooldownFailed:
        case RealnameVerifyFailed:
        case AccountBannedFailed:
            return status;
        default:
            return Failed;
    }
}

}  // namespace sdk

// Logging in with one tap, by the number of the phone itself: the carrier's page says step by step
// what the player does on it, each with a number.
#pragma once

#include <string>

#include "engine/files/record_names.h"
#include "sdk/account/provider_authorize.h"
#include "sdk/core/notification_center.h"

namespace sdk {

struct MoblieCarrierAuthResult {
    std::string ResultCode;
    std::string ResultMsg = "未知错误";
    std::string Token;  // secret

    std::int32_t Code() const;  // 0 if it is no number
    // Whether this phone has no such login now, for want of a SIM card or of its carrier.
    bool IsUnavailable() const;
};
RECORD_NAMES(MoblieCarrierAuthResult, (ResultCode, "ResultCode"), (ResultMsg, "ResultMsg"),
             (Token, "Token"))

struct MoblieCarrierHelper {
    static constexpr NotificationKey<> LoginPageEnter{"MoblieCarrier_LoginPageEnter"};
    static constexpr NotificationKey<> SwitchOtherLogin{"MoblieCarrier_SwitchOtherLogin"};
    static constexpr NotificationKey<> CloseLoginPage{"MoblieCarrier_CloseLoginPage"};

    // Some steps end nothing: then the callable waits for the next one.
    static void HandleMoblieCarrierResult(const MoblieCarrierAuthResult& result,
                                          const ResultCallable<ProviderAuthorize>& callable);
};

}  // namespace sdk

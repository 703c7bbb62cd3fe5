// One-tap login: the mobile carrier confirms the phone number of the device, so that the player
// needs no code. The carrier shows its own login page, which reports each step with a result code.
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

    std::int32_t Code() const;  // 0 if ResultCode is not a number
    // Returns whether one-tap login is impossible at the moment, for example without a SIM card.
    bool IsUnavailable() const;
};
RECORD_NAMES(MoblieCarrierAuthResult, (ResultCode, "ResultCode"), (ResultMsg, "ResultMsg"),
             (Token, "Token"))

struct MoblieCarrierHelper {
    static constexpr NotificationKey<> LoginPageEnter{"MoblieCarrier_LoginPageEnter"};
    static constexpr NotificationKey<> SwitchOtherLogin{"MoblieCarrier_SwitchOtherLogin"};
    static constexpr NotificationKey<> CloseLoginPage{"MoblieCarrier_CloseLoginPage"};

    // Handles a result code of the carrier's page. Calls one of the callbacks if the code ends the
    // login, otherwise none.
    static void HandleMoblieCarrierResult(const MoblieCarrierAuthResult& result,
                                          const ResultCallable<ProviderAuthorize>& callable);
};

}  // namespace sdk

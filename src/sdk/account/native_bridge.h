// The way to the device's own side of accounts: the apps of providers, the carrier's page, what it
// measures of the SDK's pages. Each call ends as its callable says.
#pragma once

#include <string>

#include "engine/tasks/life.h"
#include "sdk/account/moblie_carrier.h"
#include "sdk/account/provider_authorize.h"

namespace sdk {

struct AppServerConfig;
struct IMiniGameConfig;

// What the device's classes are called; its own side stands in native/.
struct AccountNativeNames {
    static constexpr const char* Account = "quendar.native.Account";
    static constexpr const char* PhoneAuth = "quendar.native.PhoneAuth";
    static constexpr const char* WechatAuth = "quendar.native.WechatAuth";
    static constexpr const char* UserCenterCallback = "quendar.native.UserCenterCallback";
    static constexpr const char* Compliance = "quendar.native.Compliance";
};

// With what a device without any of that does.
class INativeBridgeService : public engine::Owner {
  public:
    virtual void Initialize() = 0;
    virtual void Authorize(const LoginOption& option,
                           ResultCallable<ProviderAuthorize> callable) = 0;
    virtual void RegenerateGuestId() = 0;
    virtual void AccelerateLoginPage(ResultCallable<MoblieCarrierAuthResult> callable);
    virtual void QuitLoginPage() {}
    virtual void TryOpenMiniGame(const IMiniGameConfig& config);
    virtual void ContinueAuthorizeProcess(const std::string& nativeData);
    // The device's own page and message, without those of the game.
    virtual void OpenConsumerService(const std::string& url) = 0;
    virtual void Toast(const std::string& message) = 0;
    virtual void EnableAnalysis(const std::string& accessKeyId, const std::string& accessKeySecret,
                                const std::string& endPoint);
    virtual void ReportAnalysisEvent(const std::string& eventName, const std::string& jsonParams);
};

struct NativeBridge {
    static INativeBridgeService& Instance();
};

// Asks the customer-service module for its page. Whether there is such a module.
bool OpenContactUs();

}  // namespace sdk

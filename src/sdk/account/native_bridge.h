// The account module's access to native classes: logins through other apps and through the mobile
// carrier, mini games, and reports about the use of the SDK's pages.
#pragma once

#include <string>

#include "engine/tasks/life.h"
#include "sdk/account/moblie_carrier.h"
#include "sdk/account/provider_authorize.h"

namespace sdk {

struct AppServerConfig;
struct IMiniGameConfig;

// The names of the native classes, which are defined in the folder native. The class WechatAuth
// exists only on phones.
struct AccountNativeNames {
    static constexpr const char* Account = "quendar.native.Account";
    static constexpr const char* PhoneAuth = "quendar.native.PhoneAuth";
    static constexpr const char* WechatAuth = "quendar.native.WechatAuth";
    static constexpr const char* UserCenterCallback = "quendar.native.UserCenterCallback";
    static constexpr const char* Compliance = "quendar.native.Compliance";
};

// Functions with a default implementation are optional: not every device supports them.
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
    virtual void OpenConsumerService(const std::string& url) = 0;
    virtual void Toast(const std::string& message) = 0;
    virtual void EnableAnalysis(const std::string& accessKeyId, const std::string& accessKeySecret,
                                const std::string& endPoint);
    virtual void ReportAnalysisEvent(const std::string& eventName, const std::string& jsonParams);
};

struct NativeBridge {
    static INativeBridgeService& Instance();
};

// Opens the customer service page. Returns false if the build has no customer service module.
bool OpenContactUs();

}  // namespace sdk

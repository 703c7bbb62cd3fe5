// The configuration of the SDK. TovikConfiguration is passed by the game when it starts the SDK,
// AppServerConfig is fetched from the server.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/files/record_names.h"

namespace sdk {

enum class ServiceTarget { Mainland, Overseas };

enum class ServiceEnvironment {
    Release,
    Internal,
    Invitation,  // for invited testers; no AppServerConfig is fetched
    Preview,
    DevelopLocal = -99,
};

// Additional settings for one module of the SDK. The module finds them by their name.
class IExtraConfig {
  public:
    virtual ~IExtraConfig() = default;
    virtual std::string Name() const = 0;
};

struct TovikConfiguration {
    std::string AppID;
    ServiceTarget Target = ServiceTarget::Mainland;
    ServiceEnvironment Environment = ServiceEnvironment::Release;
    // The URLs of the agreements, for builds without the privacy module (agreement.h).
    std::string TempTermsOfUseURL = "";
    std::string TempPrivacyProtocolURL = "";
    std::string TempChildProtocolURL = "";
    std::string Channel = "";
    std::vector<std::shared_ptr<const IExtraConfig>> ExtraConfigs = {};

    // Adds the settings of a module, or replaces those with the same name.
    void AddExtraConfig(std::shared_ptr<const IExtraConfig> extraConfig);
};

struct AppAuthItem {
    std::int32_t Category = 0;
    bool Enable = false;
    bool EnableMiniGameSync = false;
};
RECORD_NAMES(AppAuthItem, (Category, "category"), (Enable, "enable"),
             (EnableMiniGameSync, "minigame_union_enable"))

struct AppPayItem {
    std::int32_t Category = 0;
    bool Enable = false;
};
RECORD_NAMES(AppPayItem, (Category, "category"), (Enable, "enable"))

struct AppServerConfig {
    bool EnableNPPA = false;
    bool EnablePrivacyProfile = false;
    std::vector<AppAuthItem> AuthItems;
    std::vector<AppPayItem> PayItems;
};
RECORD_NAMES(AppServerConfig, (EnableNPPA, "nppa_enable"),
             (EnablePrivacyProfile, "provide_user_info_enable"), (AuthItems, "app_auth_item"),
             (PayItems, "app_pay_item"))

}  // namespace sdk

// The configuration of the SDK: what the game passes at the start, and what the server returns.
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
    Invitation,  // its servers have no app configuration
    Preview,
    DevelopLocal = -99,
};

// Settings for a single module, which finds them by name.
class IExtraConfig {
  public:
    virtual ~IExtraConfig() = default;
    virtual std::string Name() const = 0;
};

struct TovikConfiguration {
    std::string AppID;
    ServiceTarget Target = ServiceTarget::Mainland;
    ServiceEnvironment Environment = ServiceEnvironment::Release;
    // Used if the privacy module is missing from the build.
    std::string TempTermsOfUseURL = "";
    std::string TempPrivacyProtocolURL = "";
    std::string TempChildProtocolURL = "";
    std::string Channel = "";
    std::vector<std::shared_ptr<const IExtraConfig>> ExtraConfigs = {};

    // Replaces a configuration of the same name.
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

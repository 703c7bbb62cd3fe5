// What the game tells the SDK when it starts it, and what the SDK's servers say of the game.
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
    Invitation,  // whose servers have no configuration for apps
    Preview,
    DevelopLocal = -99,
};

// What one module alone needs to know, found by its name.
class IExtraConfig {
  public:
    virtual ~IExtraConfig() = default;
    virtual std::string Name() const = 0;
};

struct TovikConfiguration {
    std::string AppID;
    ServiceTarget Target = ServiceTarget::Mainland;
    ServiceEnvironment Environment = ServiceEnvironment::Release;
    // For a build without the privacy module.
    std::string TempTermsOfUseURL = "";
    std::string TempPrivacyProtocolURL = "";
    std::string TempChildProtocolURL = "";
    std::string Channel = "";
    std::vector<std::shared_ptr<const IExtraConfig>> ExtraConfigs = {};

    // Takes the place of one with the same name, at the end of the list.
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

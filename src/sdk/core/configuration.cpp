/*
 * Adds the settings of a module to the configuration.
 */
#include "sdk/core/configuration.h"

namespace sdk {

void TovikConfiguration::AddExtraConfig(std::shared_ptr<const IExtraConfig> extraConfig) {
    // Must come before push_back(), as the new entry would otherwise match its own name.
    std::erase_if(ExtraConfigs,
                  [&](const auto& config) { return config->Name() == extraConfig->Name(); });
    ExtraConfigs.push_back(std::move(extraConfig));
}

}  // namespace sdk

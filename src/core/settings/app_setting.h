// How this build finds its servers: a small text that comes with it.
#pragma once

#include <boost/describe/class.hpp>
#include <string>

struct AppSetting {
    std::string globalRuntimeNumber;
    std::string assetsVersionNumber;
    std::string configName;
    std::string gameSettingUrl;  // of the GameSetting
    std::string remoteUrl;
    std::string channel;  // through which the game came to the player
};
BOOST_DESCRIBE_STRUCT(AppSetting, (),
                      (globalRuntimeNumber, assetsVersionNumber, configName, gameSettingUrl,
                       remoteUrl, channel))

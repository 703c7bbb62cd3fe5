// The settings of a build, from a file in the package: the version of the game, and the addresses
// of its servers.
#pragma once

#include <boost/describe/class.hpp>
#include <string>

struct AppSetting {
    std::string globalRuntimeNumber;
    std::string assetsVersionNumber;
    std::string configName;
    std::string gameSettingUrl;  // URL of the settings in game_setting.h
    std::string remoteUrl;
    std::string channel;  // the store or platform that distributes this build
};
BOOST_DESCRIBE_STRUCT(AppSetting, (),
                      (globalRuntimeNumber, assetsVersionNumber, configName, gameSettingUrl,
                       remoteUrl, channel))

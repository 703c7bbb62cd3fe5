// The settings of a build: its version, and where it finds its servers. They are in a file of the
// package.
#pragma once

#include <boost/describe/class.hpp>
#include <string>

struct AppSetting {
    std::string globalRuntimeNumber;
    std::string assetsVersionNumber;
    std::string configName;
    std::string gameSettingUrl;  // address of the file with the GameSetting (game_setting.h)
    std::string remoteUrl;
    std::string channel;  // the store or platform that distributes this build
};
BOOST_DESCRIBE_STRUCT(AppSetting, (),
                      (globalRuntimeNumber, assetsVersionNumber, configName, gameSettingUrl,
                       remoteUrl, channel))

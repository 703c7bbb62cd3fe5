// The settings with which a build finds its servers, from a file in its package.
#pragma once

#include <boost/describe/class.hpp>
#include <string>

struct AppSetting {
    std::string globalRuntimeNumber;
    std::string assetsVersionNumber;
    std::string configName;
    std::string gameSettingUrl;  // address of the GameSetting
    std::string remoteUrl;
    std::string channel;  // the store or platform that distributes this build
};
BOOST_DESCRIBE_STRUCT(AppSetting, (),
                      (globalRuntimeNumber, assetsVersionNumber, configName, gameSettingUrl,
                       remoteUrl, channel))

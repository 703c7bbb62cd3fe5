// The settings that the game service sends before the login: the version and the servers.
#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <string>
#include <vector>

struct GameSetting {
    std::string versionName;
    std::int32_t buildNum = 0;
    std::int32_t runtimeNum = 0;
    std::int32_t resNum = 0;
    std::string serverHost;
    std::string envVersion;  // the kind of build: "release" or "preview"; others: a test build
    bool openDebugConsole = false;
    bool openWhiteList = false;
    // If openWhiteList is true, clients with these IP addresses load other settings, from
    // game_setting_whitelist.json.
    std::vector<std::string> whiteList;
    std::string gameMaintenanceUrl;
    bool isWXSDKTokenLogin = false;
    bool isAndroidOpenPaySDK = false;
    bool isIOSOpenPaySDK = false;
    bool isPCOpenPaySDK = false;
    bool isOpenGravitySDK = false;
    bool isOpenTovikDBSDK = false;
    bool isOpenSuperLogin = false;
    bool isOpenLog = false;

    std::string VersionText() const;  // for example "1.4.0_12.3.7"
};
BOOST_DESCRIBE_STRUCT(GameSetting, (),
                      (versionName, buildNum, runtimeNum, resNum, serverHost, envVersion,
                       openDebugConsole, openWhiteList, whiteList, gameMaintenanceUrl,
                       isWXSDKTokenLogin, isAndroidOpenPaySDK, isIOSOpenPaySDK, isPCOpenPaySDK,
                       isOpenGravitySDK, isOpenTovikDBSDK, isOpenSuperLogin, isOpenLog))

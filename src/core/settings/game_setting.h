// What the game's service says of the game before anybody logs in: which version this is, and where
// the servers are.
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
    std::string envVersion;  // "release", "preview" or another
    bool openDebugConsole = false;
    bool openWhiteList = false;
    std::vector<std::string> whiteList;  // addresses of clients that get a setting of their own
    std::string gameMaintenanceUrl;
    bool isWXSDKTokenLogin = false;
    bool isAndroidOpenPaySDK = false;
    bool isIOSOpenPaySDK = false;
    bool isPCOpenPaySDK = false;
    bool isOpenGravitySDK = false;
    bool isOpenTovikDBSDK = false;
    bool isOpenSuperLogin = false;
    bool isOpenLog = false;

    std::string VersionText() const;  // "1.4.0_12.3.7"
};
BOOST_DESCRIBE_STRUCT(GameSetting, (),
                      (versionName, buildNum, runtimeNum, resNum, serverHost, envVersion,
                       openDebugConsole, openWhiteList, whiteList, gameMaintenanceUrl,
                       isWXSDKTokenLogin, isAndroidOpenPaySDK, isIOSOpenPaySDK, isPCOpenPaySDK,
                       isOpenGravitySDK, isOpenTovikDBSDK, isOpenSuperLogin, isOpenLog))

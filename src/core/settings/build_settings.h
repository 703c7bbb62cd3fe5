// What a build knows of the services around the game, and nobody else shall: it brings them along
// in a file of its package, build_settings.json. The repository has none, and then the game knows
// only the server that is built into it.
#pragma once

#include <boost/describe/class.hpp>
#include <string>

// One for each environment in which the game runs.
struct AppIds {
    std::string release = "app-release";
    std::string preview = "app-preview";
    std::string test = "app-test";
};
BOOST_DESCRIBE_STRUCT(AppIds, (), (release, preview, test))

struct AccessKey {
    std::string id = "local-key";
    std::string secret = "local-secret";
};
BOOST_DESCRIBE_STRUCT(AccessKey, (), (id, secret))

// Where developers find servers to try things on.
struct DeveloperServices {
    std::string hosted = "https://localhost";
    std::string office = "http://localhost";
    std::string review = "https://localhost";
};
BOOST_DESCRIBE_STRUCT(DeveloperServices, (), (hosted, office, review))

struct BuildSettings {
    AppIds apps;  // as the maker's platform knows them
    // Addresses have no slash at the end.
    std::string analytics;
    AccessKey analyticsKey;      // of releases
    AccessKey analyticsTestKey;  // of all other builds
    std::string crashReports;    // https://KEY@HOST/PROJECT; none: nobody hears of a crash
    std::string agreements;
    std::string weChatOriginId;
    std::string filingPage;  // where anybody can look up that the game is registered
    std::string avatar;      // the picture of who has none
    DeveloperServices developers;

    static BuildSettings& Current();
    // Those that a server of one's own has. What a browser opens may stand at another address.
    static void UseOne(const std::string& address, const std::string& pages);
};
BOOST_DESCRIBE_STRUCT(BuildSettings, (),
                      (apps, analytics, analyticsKey, analyticsTestKey, crashReports, agreements,
                       weChatOriginId, filingPage, avatar, developers))

// The addresses and keys of external services, from build_settings.json in the package. The file is
// secret and not part of the repository. Without it, the game sends no analytics events or crash
// reports, and has no agreements to show, unless UseServer() is called. The file is not enough to
// use other servers than the built-in one: see sdk/core/service_hosts.h.
#pragma once

#include <boost/describe/class.hpp>
#include <string>

// The game's IDs for the account SDK (sdk/core/configuration.h), one for each environment.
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

// Servers that developers can select at the start.
struct DeveloperServices {
    std::string hosted = "https://localhost";
    std::string office = "http://localhost";
    std::string review = "https://localhost";
};
BOOST_DESCRIBE_STRUCT(DeveloperServices, (), (hosted, office, review))

struct BuildSettings {
    AppIds apps;  // the game's IDs for the account SDK
    // URLs have no slash at the end.
    std::string analytics;
    AccessKey analyticsKey;      // for released versions
    AccessKey analyticsTestKey;  // for all other builds
    std::string crashReports;    // URL that contains the key; empty: no reports are sent
    std::string agreements;
    std::string weChatOriginId;
    std::string filingPage;  // URL of the authorities' page about the game's registration
    std::string avatar;      // URL of the image for players without an avatar
    DeveloperServices developers;

    static BuildSettings& Current();
    // Uses one server, such as the built-in one, instead of the external services: `address`
    // receives the analytics events, signed with the built-in server's key, and `pages` has the
    // agreements. Disables crash reports.
    static void UseServer(const std::string& address, const std::string& pages);
};
BOOST_DESCRIBE_STRUCT(BuildSettings, (),
                      (apps, analytics, analyticsKey, analyticsTestKey, crashReports, agreements,
                       weChatOriginId, filingPage, avatar, developers))

// The addresses of the SDK's servers, without a slash at the end. They are read from the file
// sdk_hosts.json in the game's package, which the repository does not contain. Without this file
// all addresses are empty, and UseServer() sets them.
#pragma once

#include <boost/describe/class.hpp>
#include <string>

namespace sdk {

// The credentials for an analytics service.
struct AnalysisKey {
    std::string id = "local-key";
    std::string secret = "local-secret";
};
BOOST_DESCRIBE_STRUCT(AnalysisKey, (), (id, secret))

struct ServiceHosts {
    std::string mainland;
    std::string mainlandBackup;
    std::string mainlandSandbox;
    std::string mainlandPreview;
    std::string mainlandLocal;
    std::string overseas;
    std::string overseasSandbox;
    std::string overseasLocal;
    std::string internal;
    // The addresses of the help pages.
    std::string help;
    std::string helpInternal;
    std::string helpPreview;
    // The addresses of the user center, web pages on which players manage their account.
    std::string userCenter;
    std::string userCenterOverseas;
    std::string userCenterInternal;
    std::string userCenterPreview;
    std::string userCenterLocal;
    // The address of the analytics service that receives reports about the SDK's own pages.
    std::string accountAnalysis;
    AnalysisKey accountAnalysisKey;
    AnalysisKey accountAnalysisTestKey;

    static ServiceHosts& Current();
    // Sets all services to one address, for example that of the built-in server. `pages` is the
    // address of the help pages and the user center.
    static void UseServer(const std::string& address, const std::string& pages);
    static void UseServer(const std::string& address) { UseServer(address, address); }
};
BOOST_DESCRIBE_STRUCT(ServiceHosts, (),
                      (mainland, mainlandBackup, mainlandSandbox, mainlandPreview, mainlandLocal,
                       overseas, overseasSandbox, overseasLocal, internal, help, helpInternal,
                       helpPreview, userCenter, userCenterOverseas, userCenterInternal,
                       userCenterPreview, userCenterLocal, accountAnalysis, accountAnalysisKey,
                       accountAnalysisTestKey))

}  // namespace sdk

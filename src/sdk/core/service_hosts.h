// Where the maker's services are. A build brings the addresses along in a file of its package,
// sdk_hosts.json; the repository has none. All are without a slash at the end, and one that is
// missing is a service that this build does not reach.
#pragma once

#include <boost/describe/class.hpp>
#include <string>

namespace sdk {

// With which a service knows whose reports it gets.
struct AnalysisKey {
    std::string id;
    std::string secret;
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
    // Help pages.
    std::string help;
    std::string helpInternal;
    std::string helpPreview;
    // The player's own page.
    std::string userCenter;
    std::string userCenterOverseas;
    std::string userCenterInternal;
    std::string userCenterPreview;
    std::string userCenterLocal;
    // What the SDK's own pages are used for.
    std::string accountAnalysis;
    AnalysisKey accountAnalysisKey;
    AnalysisKey accountAnalysisTestKey;

    static ServiceHosts& Current();
    // All services at one address, such as that of the local server. What a browser opens may stand
    // at another.
    static void UseOne(const std::string& address, const std::string& pages);
    static void UseOne(const std::string& address) { UseOne(address, address); }
};
BOOST_DESCRIBE_STRUCT(ServiceHosts, (),
                      (mainland, mainlandBackup, mainlandSandbox, mainlandPreview, mainlandLocal,
                       overseas, overseasSandbox, overseasLocal, internal, help, helpInternal,
                       helpPreview, userCenter, userCenterOverseas, userCenterInternal,
                       userCenterPreview, userCenterLocal, accountAnalysis, accountAnalysisKey,
                       accountAnalysisTestKey))

}  // namespace sdk

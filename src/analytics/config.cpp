/*
 * Normalizes the keys and addresses when they are stored, so that users of the fields need not.
 */
#include "analytics/config.h"

#include <boost/algorithm/string/trim.hpp>

namespace analytics {
namespace {

// Removes one slash at most, so "a//" becomes "a/". An empty address is returned unchanged.
std::string WithoutSlash(const std::string& url) {
    return url.ends_with('/') ? url.substr(0, url.size() - 1) : url;
}

}  // namespace

TovikDBConfig::TovikDBConfig(const std::string& keyID, const std::string& keySecret,
                             const std::string& endPoint)
    : keyID(boost::algorithm::trim_copy(keyID)),
      keySecret(boost::algorithm::trim_copy(keySecret)),
      endPoint(WithoutSlash(endPoint)) {}

void TovikDBConfig::SetEndPoint(const std::string& url) {
    endPoint = WithoutSlash(url);
}

void TovikDBConfig::SetABTestEndPoint(const std::string& url) {
    // An empty address keeps the previous one, whereas SetEndPoint would store it.
    if (!url.empty()) abTestEndPoint = WithoutSlash(url);
}

void TovikDBConfig::OAIDEnable(TovikOaidConfigType type, const std::string& dataOrName) {
    oaidEnable = true;
    oaidType = type;
    oaidData = dataOrName;
}

}  // namespace analytics

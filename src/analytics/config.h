// The configuration of the analytics (tovik_db_sdk.h), and the enums for its functions.
#pragma once

#include <string>

namespace analytics {

// Default: events are stored and sent. StopCollect: new events are ignored, and none are sent.
// OnlyCollect: events are stored, but not sent.
enum class TovikDBReportStatus { Default = 1, StopCollect = 2, OnlyCollect = 3 };
enum class TovikDBReportType { Now = 1, Delay = 2 };
enum class TovikDBMutationType { User = 1, Device = 2 };
enum class TovikDBMutationOperate { Set = 1, Add = 2, SetOnce = 3 };
enum class TovikOaidConfigType { CertData = 0, CertFileName = 1 };

class TovikDBConfig {
  public:
    // Removes leading and trailing spaces from the keys.
    TovikDBConfig(const std::string& keyID, const std::string& keySecret,
                  const std::string& endPoint = "");

    // Set the addresses of the services. A slash at the end is removed.
    void SetEndPoint(const std::string& url);
    void SetABTestEndPoint(const std::string& url);

    void SetDeviceID(const std::string& id) { deviceID = id; }
    void SetChannel(const std::string& value) { channel = value; }
    void SetClientVersion(const std::string& version) { clientVersion = version; }
    void OAIDEnable(TovikOaidConfigType type, const std::string& dataOrName);

    std::string keyID;
    std::string keySecret;
    std::string endPoint;
    std::string deviceID;
    bool oaidEnable = false;
    TovikOaidConfigType oaidType = TovikOaidConfigType::CertData;
    std::string oaidData;
    std::string channel;
    std::string abTestEndPoint;  // empty: no A/B tests
    std::string clientVersion;
};

}  // namespace analytics

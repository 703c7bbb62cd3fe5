// The configuration of the analytics, and the enums that their functions take.
#pragma once

#include <string>

namespace analytics {

// StopCollect ignores new events, OnlyCollect stores them. Neither sends any.
enum class TovikDBReportStatus { Default = 1, StopCollect = 2, OnlyCollect = 3 };
enum class TovikDBReportType { Now = 1, Delay = 2 };
enum class TovikDBMutationType { User = 1, Device = 2 };
enum class TovikDBMutationOperate { Set = 1, Add = 2, SetOnce = 3 };
enum class TovikOaidConfigType { CertData = 0, CertFileName = 1 };

class TovikDBConfig {
  public:
    // Removes spaces around the keys.
    TovikDBConfig(const std::string& keyID, const std::string& keySecret,
                  const std::string& endPoint = "");

    // Set an address. A slash at its end is removed.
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
    std::string abTestEndPoint;  // empty: no experiments
    std::string clientVersion;
};

}  // namespace analytics

// How the analytics are set up, and the words of their calls.
#pragma once

#include <string>

namespace analytics {

enum class TovikDBReportStatus { Default = 1, StopCollect = 2, OnlyCollect = 3 };
enum class TovikDBReportType { Now = 1, Delay = 2 };
enum class TovikDBMutationType { User = 1, Device = 2 };
enum class TovikDBMutationOperate { Set = 1, Add = 2, SetOnce = 3 };
enum class TovikOaidConfigType { CertData = 0, CertFileName = 1 };

class TovikDBConfig {
  public:
    // Blanks around the keys do not count.
    TovikDBConfig(const std::string& keyID, const std::string& keySecret,
                  const std::string& endPoint = "");

    // One slash at the end of an address does not count.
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

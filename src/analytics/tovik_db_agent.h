// Passes the game's reports to the native analytics library (native/analytics_library.cpp), so that
// an error in the library does not disturb the game. TovikDBSDK and TDBEvent use it.
#pragma once

#include "analytics/config.h"
#include "engine/device/native.h"
#include "engine/files/named_values.h"
#include "engine/tasks/life.h"

namespace analytics {

// The names with which the game finds the classes of the native analytics library.
struct NativeNames {
    static constexpr const char* Bridge = "quendar.native.Analytics";
    static constexpr const char* Activity = "quendar.native.PlayerActivity";
    static constexpr const char* SystemClock = "android.os.SystemClock";
};

class TovikDBAgent : public engine::Owner {
  public:
    static TovikDBAgent& Instance();
    TovikDBAgent();

    void Initialize(TovikDBConfig& config);
    void ReportEvent(const std::string& eventName, engine::Json properties);
    void ReportMutation(TovikDBMutationType type, TovikDBMutationOperate operate,
                        engine::Json properties);
    void SetUserId(const std::string& userId);
    void SetAccountId(const std::string& accountId);
    std::string GetDeviceId() const;
    void SetPresetData(const std::string& key, const std::string& value);

    // Calls a method of the library, and ignores its exceptions.
    template <class... Arguments>
    void Call(const char* method, const Arguments&... arguments) const {
        try {
            core_.Call(method, arguments...);
        } catch (const std::exception&) {
        }
    }

    engine::Signal<bool, const std::string&> onInitCompleted;
    const std::string appType = "native";
    std::string defaultEndPoint;  // used if the configuration has no endPoint
    std::string keyID;
    std::string keySecret;
    std::string userId;
    std::string accountId;

  private:
    void OnNotification(const std::string& identifier, const std::string& value);

    std::int64_t startTime_ = 0;  // time at which this object was created, from SystemClock, in ms
    engine::NativeObject bridge_;
    engine::NativeObject core_;
    engine::NativeObject activity_;
    engine::NamedValues presetData_;
};

}  // namespace analytics

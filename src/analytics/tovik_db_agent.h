// The way from the analytics to the device's own library, which it calls as it wants to be called.
// What fails there is no trouble of the game's.
#pragma once

#include "analytics/config.h"
#include "engine/device/native.h"
#include "engine/files/named_values.h"
#include "engine/tasks/life.h"

namespace analytics {

// What the device's classes are called; native/analytics_library.cpp has them.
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

    // The other calls: a failure of theirs is dropped.
    template <class... Arguments>
    void Call(const char* method, const Arguments&... arguments) const {
        try {
            core_.Call(method, arguments...);
        } catch (const std::exception&) {
        }
    }

    engine::Signal<bool, const std::string&> onInitCompleted;
    const std::string appType = "native";
    std::string defaultEndPoint;  // of this build, for a game that gives none
    std::string keyID;
    std::string keySecret;
    std::string userId;
    std::string accountId;

  private:
    void OnNotification(const std::string& identifier, const std::string& value);

    std::int64_t startTime_ = 0;  // milliseconds since the device started
    engine::NativeObject bridge_;
    engine::NativeObject core_;
    engine::NativeObject activity_;
    engine::NamedValues presetData_;
};

}  // namespace analytics

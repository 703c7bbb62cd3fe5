// The native analytics library. Stores the events that the game reports and sends them to the
// analytics service.
#include <nlohmann/json.hpp>

#include "analytics/native/event_sender.h"
#include "analytics/preset_property.h"
#include "analytics/tovik_db_agent.h"
#include "engine/device/system_info.h"
#include "engine/engine.h"
#include "engine/files/preferences.h"
#include "engine/files/records.h"
#include "engine/tasks/clock.h"

using engine::Json;
using engine::NativeObject;

namespace analytics {
namespace {

constexpr const char* DeviceIdKey = "analytics_device_id";

class PlayerActivity {
    BOOST_DESCRIBE_CLASS(PlayerActivity, (), (), (), ())
};
const engine::NativeClass<PlayerActivity> playerActivity(NativeNames::Activity);

// Replaces Android's clock. Returns the time since the start of the program, not of the device.
class SystemClock {
  public:
    std::int64_t elapsedRealtime() {
        return static_cast<std::int64_t>(engine::Clock::RealTime() * 1000);
    }
    BOOST_DESCRIBE_CLASS(SystemClock, (), (elapsedRealtime), (), ())
};
const engine::NativeClass<SystemClock> systemClock(NativeNames::SystemClock);

struct Library {
    EventSender sender;
    NativeObject listener;
};

Library& State() {
    return engine::Engine::Part<Library>();
}

PresetProperty& Preset() {
    return PresetProperty::Current();
}

void SetId(std::optional<std::string>& id, const std::string& value) {
    id = value.empty() ? std::nullopt : std::optional(value);
}

const char* const Operates[] = {"", "set", "add", "setOnce"};

class AnalyticsLibrary {
  public:
    // The next methods are called on the class itself, without an instance.

    void initNtpServer() {}  // does nothing, because the clock of this device is correct
    NativeObject getInstance() { return NativeObject(std::make_shared<AnalyticsLibrary>()); }
    void registerNotification(const NativeObject& listener) { State().listener = listener; }
    void setPresetData(const std::string& json) {
        const auto data = engine::ReadRecord<std::map<std::string, std::string>>(json, "preset");
        if (!data) throw engine::NativeError(data.error);
        Preset().PresetData = *data;
        if (const auto version = data->find("#client_version"); version != data->end())
            Preset().Base.ClientVersion = version->second;
    }
    void setSdkVersion(const std::string& version) { Preset().Base.SdkVersion = version; }

    // The next methods are called on the instance that getInstance() returns.

    void setChannel(const std::string& channel) { Preset().Base.Channel = channel; }

    // On Android, the first argument of initialize(), getDeviceId() and setDeviceId() is the
    // activity. It is not used here.
    int initialize(const NativeObject&, const std::string& keyID, const std::string& keySecret,
                   const std::string& endPoint, std::int64_t /*startTime*/) {
        Preset().Device.DeviceID = getDeviceId({});
        const bool isValid = !keyID.empty() && !endPoint.empty();
        if (isValid) State().sender.Open({keyID, keySecret, endPoint});
        const char* message = isValid ? "success" : "the key ID or the end point is missing";
        State().listener.Call(
            "Post", "tovikdb.init.complete",
            engine::JsonObjectText({{"code", isValid ? 0 : 1}, {"message", message}}));
        return isValid ? 0 : 1;
    }
    std::string getDeviceId(const NativeObject&) {
        return engine::Preferences::GetText(DeviceIdKey,
                                            engine::SystemInfo::DeviceUniqueIdentifier());
    }
    void setDeviceId(const NativeObject&, const std::string& id) {
        engine::Preferences::SetText(DeviceIdKey, id);
        Preset().Device.DeviceID = id;
    }

    void reportEvent(const std::string& name, const std::string& properties) {
        Add({{"type", "Event"}, {"#event", name}}, properties);
    }
    void reportCustom(int mutationType, int operate, const std::string& properties) {
        const bool isUser = mutationType == static_cast<int>(TovikDBMutationType::User);
        if (operate < 1 || operate > 3) throw engine::NativeError("unknown mutation operation");
        Add({{"type", isUser ? "UserMutation" : "DeviceMutation"}, {"#operate", Operates[operate]}},
            properties);
    }
    void flush() { State().sender.Flush(); }
    void enableDebug() { State().sender.logsEvents = true; }
    // On a phone, the argument selects one of several IDs. This device has only one.
    std::string getUniqueIdentify(int) { return engine::SystemInfo::DeviceUniqueIdentifier(); }

    void setReportInterval(int milliseconds) { State().sender.SetInterval(milliseconds); }
    void setReportLimit(int events) { State().sender.SetLimit(events); }
    void setSDKSendType(int type) { State().sender.type = static_cast<TovikDBReportType>(type); }
    void setSDKStatus(int status) {
        State().sender.status = static_cast<TovikDBReportStatus>(status);
    }
    void setUserId(const std::string& id) { SetId(Preset().Base.UserID, id); }
    void setAccountId(const std::string& id) { SetId(Preset().Base.AccountID, id); }
    // Do nothing, because only Android phones have an OAID (an ID for advertising).
    void setOAIDCerAssetName(const std::string&) {}
    void setOAIDCerInfo(const std::string&) {}

    BOOST_DESCRIBE_CLASS(AnalyticsLibrary, (),
                         (initNtpServer, getInstance, registerNotification, setPresetData,
                          setSdkVersion, setChannel, initialize, getDeviceId, setDeviceId,
                          reportEvent, reportCustom, flush, enableDebug, getUniqueIdentify,
                          setReportInterval, setReportLimit, setSDKSendType, setSDKStatus,
                          setUserId, setAccountId, setOAIDCerAssetName, setOAIDCerInfo),
                         (), ())

  private:
    // Stores an event together with the player's IDs, because another player may be logged in when
    // the event is sent.
    static void Add(Json message, const std::string& properties) {
        engine::Result<Json> read = engine::ParseJson(properties, "the properties");
        if (!read) throw engine::NativeError(read.error);
        message["#user_id"] = Preset().Base.UserID.value_or("");
        message["#account_id"] = Preset().Base.AccountID.value_or("");
        message["properties"] = std::move(*read);
        State().sender.Add(std::move(message));
    }
};
const engine::NativeClass<AnalyticsLibrary> analyticsLibrary(NativeNames::Bridge);

}  // namespace
}  // namespace analytics

/*
 * Connects the game to the native analytics library. The constructor prepares the library, obtains
 * its instance and registers a listener; Initialize() then passes on the configuration and starts
 * it. Reports and IDs go through Call(), which ignores exceptions. In the other direction, the
 * library posts messages to a queue, which is emptied once per frame and leads to onInitCompleted.
 */
#include "analytics/tovik_db_agent.h"

#include <mutex>
#include <nlohmann/json.hpp>

#include "analytics/ab_test.h"
#include "analytics/tovik_db_sdk.h"
#include "engine/engine.h"
#include "engine/files/records.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"

using engine::Json;
using engine::NativeObject;

namespace analytics {
namespace {

// Receives messages from the native library, on any thread, and passes them to the handler on the
// main thread in the next frame.
class AndroidNotificationMessage : public engine::Owner {
  public:
    using Handler = std::function<void(const std::string& identifier, const std::string& value)>;

    // The step captures this, so it is added with the life of this object.
    explicit AndroidNotificationMessage(Handler handler) : handler_(std::move(handler)) {
        engine::During(engine::Phase::Tasks).Add(GetLife(), [this] { CallHandler(); });
    }

    // May run on a thread of the library, so it only stores the message under the lock. A null
    // value becomes an empty string.
    void Post(const std::string& identifier, const std::optional<std::string>& value) {
        const std::scoped_lock lock(mutex_);
        posted_.emplace_back(identifier, value.value_or(""));
    }
    // Lists Post for lookup by name at run time, so its name is part of the interface to the
    // library.
    BOOST_DESCRIBE_CLASS(AndroidNotificationMessage, (), (Post), (), ())

  private:
    void CallHandler() {
        std::vector<std::pair<std::string, std::string>> posted;
        {
            const std::scoped_lock lock(mutex_);
            // Takes the messages out, so that the handler runs without the lock. If it leads to
            // another Post(), even on this thread, there is no deadlock, and that message waits
            // for the next frame.
            posted.swap(posted_);
        }
        for (const auto& [identifier, value] : posted) handler_(identifier, value);
    }

    Handler handler_;
    std::mutex mutex_;
    std::vector<std::pair<std::string, std::string>> posted_;
};

struct InitResult {
    int code = 0;
    std::string message;
};
BOOST_DESCRIBE_STRUCT(InitResult, (), (code, message))

// Returns the properties as JSON. Omits those whose value is an object, because the native library
// does not accept them.
std::string WithoutObjects(Json properties) {
    // Looks only at the top level: {"a": 1, "b": {"c": 2}} becomes {"a": 1}, but an object inside
    // a list stays.
    for (auto property = properties.begin(); property != properties.end();)
        property = property->is_object() ? properties.erase(property) : std::next(property);
    return engine::JsonText(properties);
}

}  // namespace

TovikDBAgent& TovikDBAgent::Instance() {
    return engine::Engine::Part<TovikDBAgent>();
}

// startTime_ is declared before the native objects, so the clock is read before they are created.
// core_ comes from bridge_ and must be set before Call() is used.
TovikDBAgent::TovikDBAgent()
    : startTime_(NativeObject(NativeNames::SystemClock).Call<std::int64_t>("elapsedRealtime")),
      bridge_(NativeNames::Bridge),
      activity_(NativeNames::Activity) {
    bridge_.Call("initNtpServer");
    core_ = bridge_.Call<NativeObject>("getInstance");
    // The library receives its own reference to the listener, so the handler holds the agent
    // through a Ref and checks it before each use.
    const auto listener = std::make_shared<AndroidNotificationMessage>(
        [self = engine::Ref(this)](const std::string& identifier, const std::string& value) {
            if (self) self->OnNotification(identifier, value);
        });
    bridge_.Call("registerNotification", NativeObject(listener));
    SetPresetData("#app_type", appType);
    bridge_.Call("setSdkVersion", TovikDBSDK::Version);
}

// Ignores other messages. A code of 0 means success. If the result cannot be read, this is logged
// and onInitCompleted is not called, so listeners must not count on an answer.
void TovikDBAgent::OnNotification(const std::string& identifier, const std::string& value) {
    if (identifier != "tovikdb.init.complete") return;
    const auto result = engine::ReadRecord<InitResult>(value.empty() ? "{}" : value, identifier);
    if (!result) return engine::Log::Warning("TovikDB", "{}", result.error);
    onInitCompleted.Call(result->code == 0, result->message);
}

// Changes the caller's configuration if it has no endPoint, so defaultEndPoint must be set
// earlier. Other empty texts are skipped, which leaves the library's own values in place. The
// settings come first and "initialize" last, so that the library starts with them.
void TovikDBAgent::Initialize(TovikDBConfig& config) {
    if (config.endPoint.empty()) config.endPoint = defaultEndPoint;
    if (!config.deviceID.empty()) Call("setDeviceId", activity_, config.deviceID);
    if (!config.channel.empty()) Call("setChannel", config.channel);
    if (!config.clientVersion.empty()) SetPresetData("#client_version", config.clientVersion);
    if (config.oaidEnable)
        core_.Call(config.oaidType == TovikOaidConfigType::CertFileName ? "setOAIDCerAssetName"
                                                                        : "setOAIDCerInfo",
                   config.oaidData);
    keyID = config.keyID;
    keySecret = config.keySecret;
    if (!config.abTestEndPoint.empty())
        ABTestService::Instance().SetServerHost(config.abTestEndPoint);
    // startTime_ is the time when this agent was created, not the time of this call.
    Call("initialize", activity_, keyID, keySecret, config.endPoint, startTime_);
}

void TovikDBAgent::ReportEvent(const std::string& eventName, Json properties) {
    Call("reportEvent", eventName, WithoutObjects(std::move(properties)));
}

void TovikDBAgent::ReportMutation(TovikDBMutationType type, TovikDBMutationOperate operate,
                                  Json properties) {
    Call("reportCustom", type, operate, WithoutObjects(std::move(properties)));
}

// The ID is also kept here, where it can be read even if the call to the library fails.
void TovikDBAgent::SetUserId(const std::string& id) {
    userId = id;
    Call("setUserId", id);
}

void TovikDBAgent::SetAccountId(const std::string& id) {
    accountId = id;
    Call("setAccountId", id);
}

// Call() discards results, so this method catches exceptions itself. An empty string means that
// the ID could not be read.
std::string TovikDBAgent::GetDeviceId() const {
    try {
        return core_.Call<std::string>("getDeviceId", activity_);
    } catch (const std::exception&) {
        return "";
    }
}

// Removes an earlier value first, so each key occurs once. The library receives the whole list
// each time: after "#client_version" is set, the text still contains "#app_type".
void TovikDBAgent::SetPresetData(const std::string& key, const std::string& value) {
    std::erase_if(presetData_, [&](const auto& property) { return property.first == key; });
    presetData_.emplace_back(key, value);
    bridge_.Call("setPresetData", engine::JsonObjectText(presetData_));
}

}  // namespace analytics

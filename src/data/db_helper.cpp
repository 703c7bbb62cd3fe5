/*
 * Starts the analytics library once and sends events to it. InitTovikDB() must come first, because
 * events reported earlier are dropped. The flag that records this lives in an engine part, whose
 * life also bounds the completion handler.
 */
#include "data/db_helper.h"

#include <algorithm>

#include "analytics/tdb_event.h"
#include "analytics/tovik_db_sdk.h"
#include "core/app.h"
#include "core/settings/app_setting.h"
#include "core/settings/build_settings.h"
#include "engine/files/preferences.h"
#include "engine/tasks/log.h"

using engine::Log;

namespace {

constexpr const char* HasStartedKey = "is_first_db_init";

struct Analytics : engine::Owner {
    bool isTovikDBInitialized = false;
};

Analytics& State() {
    return engine::Engine::Part<Analytics>();
}

// Sends an event that tells whether this was the first start on this device.
void OnInitCompleted(bool success, const std::string& message) {
    Log::Info("DBReport", "analytics started: {}, {}", success, message);
    if (!success) return;
    // The stored value is set only after a successful start, so if the start fails, the next one
    // can still count as the first.
    const bool isFirst = engine::Preferences::GetInt(HasStartedKey) == 0;
    DBHelper::ReportTovikEvent("initialize_db_sdk", {{"#is_first_time", isFirst}});
    engine::Preferences::SetInt(HasStartedKey, 1);
}

}  // namespace

void DBHelper::InitTovikDB() {
    // exchange() sets the flag and returns its old value, so a second call stops here. The flag
    // must be set this early because OnInitCompleted() reports an event, which needs it.
    if (std::exchange(State().isTovikDBInitialized, true)) return;
    App& app = *App::Instance;
    const BuildSettings& build = BuildSettings::Current();
    const AccessKey& key = app.IsOnlineRelease() ? build.analyticsKey : build.analyticsTestKey;
    analytics::TovikDBConfig config(key.id, key.secret);
    config.SetEndPoint(build.analytics);
    if (app.m_appSetting) config.SetChannel(app.m_appSetting->channel);
    config.SetClientVersion(app.bundleNumber);
    // Added before Initialize(), so that a completion during that call is not missed.
    analytics::TovikDBSDK::OnInitCompleted().Add(State().GetLife(), OnInitCompleted);
    analytics::TovikDBSDK::Initialize(config);
    app.deviceId = analytics::TovikDBSDK::GetDeviceId();
    Log::Info("DBReport", "device {}, release: {}", app.deviceId, app.IsOnlineRelease());
}

void DBHelper::ReportTovikEvent(std::string_view event, const ReportProperties& properties) {
    if (!State().isTovikDBInitialized) return;
    const App& app = *App::Instance;
    // These two come first and win over properties with the same key: an "account" passed by the
    // caller is ignored. Among repeated keys in `properties`, the first is kept.
    engine::NamedValues all = {{"account", app.openID}, {"#server_id", std::int64_t{app.sid}}};
    for (const auto& [key, value] : properties)
        if (std::ranges::find(all, key, &engine::NamedValues::value_type::first) == all.end())
            all.emplace_back(
                key, std::visit([](const auto& v) { return engine::NamedValue(v); }, value));
    Log::Info("DBReport", "{}, properties: {}", event, engine::JsonObjectText(all));
    analytics::TDBEvent::ReportEvent(std::string(event), all);
}

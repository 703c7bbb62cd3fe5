// Sets up the game's analytics: the address of the analytics service, the player's IDs, and how
// often events are sent. The events themselves are reported with tdb_event.h.
//
//   TovikDBConfig config(keyID, keySecret, endPoint);
//   TovikDBSDK::OnInitCompleted().Add(GetLife(), [](bool success, const std::string& why) { ... });
//   TovikDBSDK::Initialize(config);                    // once the player has accepted the agreement
//   TovikDBSDK::SetUserId("10001");
#pragma once

#include "analytics/config.h"
#include "engine/tasks/life.h"

namespace analytics {

struct TovikDBSDK {
    static constexpr const char* Version = "0.9.28";

    static void Initialize(TovikDBConfig& config);
    // Returns the signal for the result of Initialize(): whether it succeeded, and a message.
    static engine::Signal<bool, const std::string&>& OnInitCompleted();

    // Set the IDs of the current player, which are sent with each event. An empty string removes
    // the ID. SetOpenId() has no effect.
    static void SetUserId(const std::string& userId);
    static void SetAccountId(const std::string& accountId);
    static void SetOpenId(const std::string& openId);
    static void ClearUserId() { SetUserId(""); }
    static void ClearAccountId() { SetAccountId(""); }
    static void ClearOpenId() { SetOpenId(""); }

    // Returns the same ID in every run on this device. Can be called before Initialize().
    static std::string GetDeviceId();
    static std::string GetAppType();

    // Set whether and when events are sent (config.h).
    static void SetSDKStatus(TovikDBReportStatus status);
    static void SetSDKSendType(TovikDBReportType type);
    // Set how often events are sent: each time this interval has passed, or earlier if this many
    // events are waiting.
    static void SetReportInterval(int milliseconds);
    static void SetReportLimit(int events);
    // Sends all stored events as soon as possible, without waiting for the interval.
    static void Flush();

    // Starts reporting where the player taps (heat_map.h). The interval is in seconds; 0 keeps the
    // current one.
    static void StartHeatMapAnalysis(float interval = 0);
    static void SetHeatMapInterval(float interval);
    static void StopHeatMapAnalysis();
    static void AddHeatMapIgnoreScene(const std::string& sceneName);
    static void RemoveHeatMapIgnoreScene(const std::string& sceneName);
    static void AddHeatMapAllowedScene(const std::string& sceneName);
    static void RemoveHeatMapAllowedScene(const std::string& sceneName);
    static void HeatMapClearIgnoreScenes();
    static void HeatMapClearAllowedScenes();
};

}  // namespace analytics

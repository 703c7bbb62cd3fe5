// The game's analytics: who plays, with which build, and what happens (tdb_event.h). The device's
// own side (native/) keeps what was reported until the maker's service has it.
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
    // Tells whether it went well.
    static engine::Signal<bool, const std::string&>& OnInitCompleted();

    // An empty id forgets the last one.
    static void SetUserId(const std::string& userId);
    static void SetAccountId(const std::string& accountId);
    static void SetOpenId(const std::string& openId);
    static void ClearUserId() { SetUserId(""); }
    static void ClearAccountId() { SetAccountId(""); }
    static void ClearOpenId() { SetOpenId(""); }

    // At once, and the same for ever.
    static std::string GetDeviceId();
    static std::string GetAppType();

    static void SetSDKStatus(TovikDBReportStatus status);
    static void SetSDKSendType(TovikDBReportType type);
    static void SetReportInterval(int milliseconds);
    static void SetReportLimit(int events);
    static void Flush();

    // Reports where the player taps; see heat_map.h.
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

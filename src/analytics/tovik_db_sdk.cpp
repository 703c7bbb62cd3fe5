/*
 * Offers the analytics settings as static functions that keep no state of their own. Settings of
 * the reports and the player's IDs go to the shared TovikDBAgent, and those of the heat map to the
 * shared HeatMap.
 */
#include "analytics/tovik_db_sdk.h"

#include "analytics/heat_map.h"
#include "analytics/tovik_db_agent.h"

namespace analytics {
namespace {

TovikDBAgent& Agent() {
    return TovikDBAgent::Instance();
}

}  // namespace

void TovikDBSDK::Initialize(TovikDBConfig& config) {
    Agent().Initialize(config);
}
// The result is delivered by a step of a frame, not inside Initialize(). A listener that is added
// directly after that call, on the main thread, therefore still receives it.
engine::Signal<bool, const std::string&>& TovikDBSDK::OnInitCompleted() {
    return Agent().onInitCompleted;
}

void TovikDBSDK::SetUserId(const std::string& userId) {
    Agent().SetUserId(userId);
}
void TovikDBSDK::SetAccountId(const std::string& accountId) {
    Agent().SetAccountId(accountId);
}
// Does nothing, because the native library does not use the Open ID.
void TovikDBSDK::SetOpenId(const std::string&) {}

std::string TovikDBSDK::GetDeviceId() {
    return Agent().GetDeviceId();
}
std::string TovikDBSDK::GetAppType() {
    return Agent().appType;
}

// Goes through Call(), as do the functions down to Flush(), so if the library throws an exception,
// the caller does not notice that the setting had no effect.
void TovikDBSDK::SetSDKStatus(TovikDBReportStatus status) {
    Agent().Call("setSDKStatus", status);
}
void TovikDBSDK::SetSDKSendType(TovikDBReportType type) {
    Agent().Call("setSDKSendType", type);
}
void TovikDBSDK::SetReportInterval(int milliseconds) {
    Agent().Call("setReportInterval", milliseconds);
}
void TovikDBSDK::SetReportLimit(int events) {
    Agent().Call("setReportLimit", events);
}
void TovikDBSDK::Flush() {
    Agent().Call("flush");
}

void TovikDBSDK::StartHeatMapAnalysis(float interval) {
    // Set before the heat map becomes active, so that it does not start with the previous
    // interval.
    HeatMap::Instance().SetInterval(interval);
    HeatMap::Instance().isActive = true;
}
void TovikDBSDK::SetHeatMapInterval(float interval) {
    HeatMap::Instance().SetInterval(interval);
}
// Clears only the flag. The interval and the lists of scenes remain for the next start.
void TovikDBSDK::StopHeatMapAnalysis() {
    HeatMap::Instance().isActive = false;
}
// The ignored and the allowed scenes are separate lists: adding a name to one does not remove it
// from the other.
void TovikDBSDK::AddHeatMapIgnoreScene(const std::string& sceneName) {
    HeatMap::Instance().ignoreScenes.insert(sceneName);
}
void TovikDBSDK::RemoveHeatMapIgnoreScene(const std::string& sceneName) {
    HeatMap::Instance().ignoreScenes.erase(sceneName);
}
void TovikDBSDK::AddHeatMapAllowedScene(const std::string& sceneName) {
    HeatMap::Instance().allowedScenes.insert(sceneName);
}
void TovikDBSDK::RemoveHeatMapAllowedScene(const std::string& sceneName) {
    HeatMap::Instance().allowedScenes.erase(sceneName);
}
void TovikDBSDK::HeatMapClearIgnoreScenes() {
    HeatMap::Instance().ignoreScenes.clear();
}
void TovikDBSDK::HeatMapClearAllowedScenes() {
    HeatMap::Instance().allowedScenes.clear();
}

}  // namespace analytics

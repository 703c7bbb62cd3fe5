#include "sdk/account/inner_analysis.h"

#include <nlohmann/json.hpp>

#include "engine/engine.h"
#include "sdk/account/log.h"
#include "sdk/account/login_limit_status.h"
#include "sdk/account/native_bridge.h"
#include "sdk/account/tovik_account.h"
#include "sdk/core/service_hosts.h"
#include "sdk/core/services.h"

namespace sdk {
namespace {

struct AnalysisState {
    std::string appId;
    engine::Json pendingClick = engine::Json::object();
};
AnalysisState& CurrentAnalysis() {
    return engine::Engine::Part<AnalysisState>();
}

void Report(const char* eventName, engine::Json& event) {
    event["app_id"] = CurrentAnalysis().appId;
    event["sdk_version"] = TovikAccount::Version;
    NativeBridge::Instance().ReportAnalysisEvent(eventName, engine::JsonText(event));
}
void Report(const char* eventName, engine::Json&& event) {
    Report(eventName, event);
}

engine::Json Click(const std::string& page, const std::string& button, const std::string& data) {
    return {{"curr_page", page}, {"click_button", button}, {"post_data", data}};
}

void ReportResult(engine::Json& click, std::int32_t code, const std::string& message) {
    click["result_code"] = code;
    click["result_message"] = message;
    Report("button_click_res", click);
}

}  // namespace

void InnerAnalysis::Initialize() {
    AccountLog().Info("启用数据分析服务");
    const TovikConfiguration& app = ModuleRegister::Find<IRegisterConfiguration>()->Base();
    CurrentAnalysis().appId = app.AppID;
    const bool isRelease = app.Environment == ServiceEnvironment::Release;
    if (app.Target == ServiceTarget::Overseas)
        return AccountLog().Warning("（海外-{}环境）未配置数据分析服务上报参数",
                                    isRelease ? "正式" : "测试");
    const ServiceHosts& hosts = ServiceHosts::Current();
    const AnalysisKey& key = isRelease ? hosts.accountAnalysisKey : hosts.accountAnalysisTestKey;
    NativeBridge::Instance().EnableAnalysis(key.id, key.secret, hosts.accountAnalysis);
}

void InnerAnalysis::ReportPageShow(const std::string& pageName) {
    Report("page_show", {{"curr_page", pageName}});
}

void InnerAnalysis::ReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                      const std::string& postData, bool isPending) {
    if (isPending) SaveReportButtonClick(pageName, buttonName, postData);
    Report("button_click", {{"curr_page", pageName}, {"click_button", buttonName}});
}

void InnerAnalysis::SaveReportButtonClick(const std::string& pageName,
                                          const std::string& buttonName,
                                          const std::string& postData) {
    CurrentAnalysis().pendingClick = Click(pageName, buttonName, postData);
}

void InnerAnalysis::ReportButtonClickRes(const std::string& pageName, const std::string& buttonName,
                                         const std::string& postData, std::int32_t resCode,
                                         const std::string& resMassage) {
    engine::Json click = Click(pageName, buttonName, postData);
    ReportResult(click, resCode, resMassage);
}

void InnerAnalysis::ReportButtonClickResClear(std::int32_t resCode, const std::string& resMassage) {
    ReportResult(CurrentAnalysis().pendingClick, resCode, resMassage);
}

void InnerAnalysis::ReportLimitStatus(const LoginLimitStatus& status) {
    engine::Json response;
    engine::ToJson(response, status);
    response.erase("oauth_access_token");
    response.erase("login_category");  // added by the SDK, not sent by the service
    ReportButtonClickResClear(200, engine::JsonText(response));
}

}  // namespace sdk

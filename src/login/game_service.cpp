/*
 * Sends requests as coroutines and turns their JSON responses into records, or into a result with
 * an error text. Server status and login go through SendRequest(), which posts a record and
 * unwraps the `Data` field of the response. The game's settings go through Fetch(), because their
 * JSON is the record itself. The functions read the App instance, so it must exist and have its
 * ppsUrl before the status or login request.
 */
#include "login/game_service.h"

#include <algorithm>
#include <boost/describe/class.hpp>
#include <optional>

#include "analytics/tovik_db_sdk.h"
#include "core/app.h"
#include "engine/files/records.h"
#include "engine/tasks/log.h"
#include "login/isdk.h"
#include "login/login_helper.h"

using engine::Log;
using engine::Result;

namespace game_service {
namespace {

// Most responses are an object whose field `Data` contains the result.
template <class T>
struct Response {
    // Optional, so that SendRequest() can tell a response without this field from one with default
    // values.
    std::optional<T> Data;
    BOOST_DESCRIBE_CLASS(Response, (), (Data), (), ())
};

// A failed transfer returns its own error and the body is not parsed. The URL is passed on to
// ReadRecord() along with the body.
template <class T>
Result<T> Read(const engine::HttpResponse& response, const std::string& url) {
    if (!response) return {{}, response.error};
    return engine::ReadRecord<T>(response.body, url);
}

// Sends a request and returns the data in its response. Logs neither the request nor the response,
// because they contain tokens.
template <class T, class Request>
engine::Task<Result<T>> SendRequest(std::string url, Request body) {
    // The URL and the body are parameters by value, so the coroutine owns them while it waits.
    // References to a caller's temporaries could dangle after the first suspension.
    const engine::HttpRequest request = JsonPost(url, engine::WriteRecord(body));
    const engine::HttpResponse response = co_await engine::SendHttp(request);
    Result<Response<T>> result = Read<Response<T>>(response, url);
    // Must come before the log line and the check below, which then treat missing data like a
    // failed request. Otherwise the last line would dereference an empty optional.
    if (result && !result->Data) result.error = url + ": the response has no \"Data\"";
    Log::Info("Service", "{}: {}", url, result ? "succeeded" : result.error);
    if (!result) co_return Result<T>{{}, result.error};
    co_return Result<T>{std::move(*result->Data), ""};
}

engine::Task<Result<GameSetting>> Fetch(std::string url) {
    const engine::HttpRequest request{.url = url};
    const engine::HttpResponse response = co_await engine::SendHttp(request);
    co_return Read<GameSetting>(response, url);
}

}  // namespace

engine::HttpRequest JsonPost(std::string url, std::string body) {
    return {.url = std::move(url),
            .method = "POST",
            .headers = {{"Content-Type", "application/json"}},
            .body = std::move(body)};
}

engine::Task<Result<GameSetting>> FetchGameSetting(std::string settingUrl) {
    const engine::Task<Result<GameSetting>> defaultSetting = Fetch(settingUrl);
    Result<GameSetting> setting = co_await defaultSetting;
    if (!setting) co_return setting;
    Log::Info("Service", "[GameSetting] {}", engine::WriteRecord(*setting));
    if (setting->openWhiteList &&
        std::ranges::find(setting->whiteList, App::Instance->ip) != setting->whiteList.end()) {
        const engine::Task<Result<GameSetting>> whitelistSetting =
            Fetch(settingUrl + "/game_setting_whitelist.json");
        // Replaces the whole result, including its error: if this second request fails, the caller
        // gets the failure and not the default settings.
        setting = co_await whitelistSetting;
    }
    co_return setting;
}

engine::Task<Result<GameServerStatusRspData>> GetServerStatus() {
    const App& app = *App::Instance;
    // This function is no coroutine. It copies the address, channel and version into the task's
    // parameters right away, so later changes to App don't affect this request.
    return SendRequest<GameServerStatusRspData>(
        app.ppsUrl + "/game/server_status",
        GameServerStatusReq{LoginHelper::GetAppSetting().channel, app.bundleNumber});
}

engine::Task<Result<AccountLoginRspData>> GetOpenId() {
    const App& app = *App::Instance;
    // `debug` is not set here and keeps its default, false.
    const AccountLoginData login{.auth_code = app.accountCode,
                                 .channel = LoginHelper::GetAppSetting().channel,
                                 .device_id = analytics::TovikDBSDK::GetDeviceId(),
                                 .tovik = SDKManager::SDK().IsTovikAccount()};
    const engine::Task<Result<AccountLoginRspData>> request =
        SendRequest<AccountLoginRspData>(app.ppsUrl + "/quendar/login", login);
    Result<AccountLoginRspData> result = co_await request;
    // A response can be well-formed and still lack what the login needs. One empty field of these
    // three is enough to report an error, so callers that check it need not test the fields again.
    if (result && (result->openid.empty() || result->auth_token.empty() || result->fastway.empty()))
        result.error = "quendar/login: \"openid\", \"auth_token\" or \"fastway\" is empty";
    co_return result;
}

}  // namespace game_service

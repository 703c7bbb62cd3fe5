#include "sdk/core/network_service.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <nlohmann/json.hpp>

#include "engine/tasks/wait.h"
#include "sdk/core/logger.h"
#include "sdk/core/platform_kit.h"
#include "sdk/core/string_utils.h"

using engine::Json;

namespace sdk {
namespace {

std::string QueryText(const RequestValue& value) {
    if (const bool* flag = std::get_if<bool>(&value)) return *flag ? "True" : "False";
    if (const auto* number = std::get_if<std::int64_t>(&value)) return std::to_string(*number);
    if (const auto* number = std::get_if<double>(&value)) return fmt::format("{}", *number);
    const std::string* text = std::get_if<std::string>(&value);
    return text ? TovikStringUtils::EscapeUri(*text) : "";
}

// Returns whether a query parameter must not be logged, because it contains a verification code.
bool IsSecret(std::string_view parameter) {
    return parameter == "chk_code";
}

std::string Query(const engine::NamedValues& parameters, bool isForLog) {
    std::string query;
    for (const auto& [name, value] : parameters)
        query +=
            fmt::format("{}{}={}", query.empty() ? "?" : "&", TovikStringUtils::EscapeUri(name),
                        isForLog && IsSecret(name) ? "***" : QueryText(value));
    return query;
}

// Returns whether a player with another account has logged in. Returns false after a logout, so
// that requests sent before it can still succeed.
bool IsOtherAccount(const std::string& account, const ModelInnerToken& current) {
    return !current.Value.empty() && current.Account != account;
}

using Renewal = engine::Task<std::optional<ServiceError>>;

// Asks the account module for a new token. Returns the error, or an empty value if it succeeds. The
// task is cancelled if the account module destroys the callable without calling it.
Renewal RenewToken(const engine::Life& owner) {
    const engine::CompletionSource<std::optional<ServiceError>> source;
    ModuleRegister::Find<IRegisterAccountService>()->RefreshInnerToken(
        {.Owner = owner,
         .OnSuccessCallable = [source] { source.SetResult({}); },
         .OnFailureCallable = [source](const ServiceError& error) { source.SetResult(error); }});
    return source.Wait();
}

}  // namespace

void NetworkService::Setup() {
    httpManager_ = engine::NativeObject(NativeNames::HttpManager);
    const auto* configuration = ModuleRegister::Find<IRegisterConfiguration>();
    const auto* localization = ModuleRegister::Find<IRegisterLocalization>();
    const bool isMainland =
        configuration && configuration->Base().Target == ServiceTarget::Mainland;
    std::string language = localization ? localization->CurrentLanguageCode() : "zh";
    if (language == "zh-hant") language = "zh_TW";
    globalHeaders_ = {{"Content-Type", "application/json"},
                      {"device_category", "android"},
                      {"mainland", isMainland ? "true" : "false"},
                      {"Accept-Language", language}};
    Logger::Core().Info("网络模块初始化成功");
}

ModelInnerToken NetworkService::Token() {
    const auto* account = ModuleRegister::Find<IRegisterAccountService>();
    return account ? account->InnerToken().value_or(ModelInnerToken()) : ModelInnerToken();
}

std::string NetworkService::Envelope(const TovikRequest& request) const {
    const auto* configuration = ModuleRegister::Find<IRegisterConfiguration>();
    const auto* info = ModuleRegister::Find<IRegisterNativePlatformInfo>();
    const std::string method = boost::algorithm::to_upper_copy(request.Method);
    std::string url = request.BaseURL;
    if (url.empty() && configuration) url = configuration->ServiceApiBaseURL();
    url += "/" + request.Version + request.Path;

    Json headers = Json::object();
    for (const auto& [name, value] : request.Headers) headers[name] = value;
    for (const auto& [name, value] : globalHeaders_) headers[name] = value;
    if (request.HasToken && ModuleRegister::Find<IRegisterAccountService>())
        headers["Authorization"] = "Bearer " + Token().Value;

    auto parameters = request.Parameters;
    if (request.AppID && configuration) {
        headers["app_id"] = configuration->Base().AppID;
        parameters.emplace_back("app_id", configuration->Base().AppID);
    }
    if (request.Channel && configuration)
        parameters.emplace_back("channel", configuration->Base().Channel);
    if (request.DeviceInfo && info) {
        parameters.emplace_back("device_id", info->DeivceUniqueIdentifier());
        parameters.emplace_back("device_name", info->DeviceModel());
    }

    std::string loggedUrl = url;
    Json envelope;
    envelope["url"] = url;
    envelope["method"] = method;
    envelope["timeout"] = static_cast<double>(request.TimeOut);
    if (method == "GET" || method == "DELETE") {
        envelope["url"] = url + Query(parameters, false);
        loggedUrl += Query(parameters, true);
    } else {
        const std::string body = engine::JsonObjectText(parameters);
        if (request.Signature)
            for (const auto& [name, value] : TovikRequest::SignatureHandler(body))
                headers[name] = value;
        envelope["body"] = body;
    }
    envelope["headers"] = headers;
    headers.erase("Authorization");
    Logger::Core().Network("发起请求: {} -> {} | Headers -> {}", method, loggedUrl,
                           engine::JsonText(headers));
    return engine::JsonText(envelope);
}

void NetworkService::SendRequest(std::shared_ptr<TovikRequest> request,
                                 RequestCallbacks callbacks) {
    const PendingRequest pending{std::move(request), std::move(callbacks)};
    httpManager_.Call("SendRequest", Envelope(*pending.request),
                      AndroidBridgeCallable<TovikResponse>::New(
                          {.Owner = pending.callbacks.owner,
                           .OnSuccessCallable =
                               [self = engine::Ref(this), pending,
                                token = Token()](const TovikResponse& response) {
                                   if (self) self->OnResponse(pending, token, response);
                               },
                           .OnFailureCallable = pending.callbacks.fail}));
}

void NetworkService::OnResponse(const PendingRequest& pending, const ModelInnerToken& token,
                                const TovikResponse& response) {
    const auto& [request, callbacks] = pending;
    if (request->HasToken && IsOtherAccount(token.Account, Token()))
        return callbacks.fail(AccountChanged());
    if (response.IsSuccess()) {
        std::string failure;
        try {
            failure = callbacks.succeed(response.BodyRaw);
        } catch (const std::exception& error) {
            failure = error.what();
        }
        if (failure.empty()) return;
        Logger::Core().Network("服务器数据解析失败：{}", failure);
        return callbacks.fail({-1, failure});
    }
    if (response.StatusCode != 401) return callbacks.fail(response.ToError());
    if (!ModuleRegister::Find<IRegisterAccountService>() || !request->HasToken ||
        !request->NotRefreshedToken)
        return callbacks.fail({401, "Unauthorized"});
    request->NotRefreshedToken = false;
    // If another request has renewed the token meanwhile, sends this request again with it.
    if (token.Value != Token().Value) return SendRequest(request, callbacks);
    std::vector<PendingRequest>& waiting = waitingForToken_[token.Account];
    waiting.push_back(pending);
    if (waiting.size() == 1) engine::Detach(RefreshToken(token.Account), "the token", GetLife());
}

engine::Task<> NetworkService::RefreshToken(std::string account) {
    const Renewal renewal = RenewToken(GetLife());
    std::optional<ServiceError> error;
    try {
        error = co_await renewal;
    } catch (const engine::Cancelled&) {
        error = {-1, "The login token was not refreshed"};
    }
    const auto refused = waitingForToken_.extract(account);
    for (const PendingRequest& waiting : refused.mapped()) {
        if (waiting.callbacks.owner.Ended()) continue;
        engine::CallAndLogErrors("SDK", waiting.request->Path, [&] {
            if (IsOtherAccount(account, Token())) error = AccountChanged();
            error ? waiting.callbacks.fail(*error)
                  : SendRequest(waiting.request, waiting.callbacks);
        });
    }
}

}  // namespace sdk

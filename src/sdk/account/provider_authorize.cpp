#include "sdk/account/provider_authorize.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "sdk/account/errors.h"
#include "sdk/core/requests.h"

namespace sdk {
namespace {

using Keys = std::vector<const char*>;

// The requests for one login provider: `login` logs the player in, `bind` binds the provider's
// account. The parameters of a request are the values that the provider's response contains under
// the listed keys.
struct Provider {
    std::int32_t option;
    const RequestDefinition<LoginResult>* login;
    Keys loginKeys;
    const RequestDefinition<TovikVoid>* bind = nullptr;
    Keys bindKeys = {};
};

const Provider Providers[] = {
    {LoginOptions::Guest, &PostLoginWithUniqueIDRequest, {"guest_id", "channel"}},
    {LoginOptions::Facebook,
     &PostLoginWithFacebookRequest,
     {"accessToken", "nickName"},
     &PostBindFacebookRequest,
     {"accessToken"}},
    {LoginOptions::Twitter,
     &PostLoginWithTwitterRequest,
     {"userId"},
     &PostBindTwitterRequest,
     {"userId"}},
    {LoginOptions::Google,
     &PostLoginWithGoogleRequest,
     {"idToken", "email", "nickName"},
     &PostBindGoogleRequest,
     {"nickName", "email", "idToken"}},
    {LoginOptions::Apple,
     &PostLoginWithAppleRequest,
     {"user", "authCode", "idToken", "nickName"},
     &PostBindAppleRequest,
     {"nickName", "idToken"}},
    {LoginOptions::WeChat, &PostLoginWithWeChatRequest, {"code"}, &PostBindWeChatRequest, {"code"}},
    {LoginOptions::QQ,
     &PostLoginWithQQRequest,
     {"accessToken"},
     &PostBindQQRequest,
     {"accessToken"}},
    {LoginOptions::TapTap,
     &PostLoginWithTapTapRequest,
     {"kid", "mac_key"},
     &PostBindTapTapRequest,
     {"kid", "mac_key"}},
    {LoginOptions::MoblieCarrier, &PostLoginWithMoblieCarrierRequest, {"token"}},
    {LoginOptions::Douyin, &PostLoginWithDouyinRequest, {"code"}, &PostBindDouyinRequest, {"code"}},
};

const Provider* Find(std::int32_t option) {
    const auto* provider = std::ranges::find(Providers, option, &Provider::option);
    return provider != std::end(Providers) ? provider : nullptr;
}

}  // namespace

bool ReadJson(engine::RecordReader& reader, const engine::Json& json, ProviderAuthorize& value) {
    if (!json.is_object()) return reader.FailExpecting("an object", json);
    for (const auto& [key, entry] : json.items())
        if (!entry.is_null())
            value.info_[key] = entry.is_string() ? entry.get<std::string>() : entry.dump();
    return true;
}

std::string ProviderAuthorize::Text(const std::string& key) const {
    const auto found = info_.find(key);
    return found != info_.end() ? found->second : "";
}

engine::Task<Reply<LoginResult>> ProviderAuthorize::RequestLogin(const LoginOption& option) const {
    const Provider* provider = Find(option.Id);
    if (!provider) co_return Reply<LoginResult>{.error = {-1, "暂不支持的登录方式"}};
    std::vector<RequestValue> values;
    for (const char* key : provider->loginKeys) {
        if (!info_.contains(key) && std::string_view(key) != "nickName")
            co_return Reply<LoginResult>{
                .error = {-1, fmt::format("{} 授权结果缺少 {}", option.Name, key)}};
        values.emplace_back(Text(key));
    }
    const auto request = (*provider->login)(values);
    co_return co_await SendAsync(request);
}

engine::Task<Reply<TovikVoid>> ProviderAuthorize::RequestBind(
    AccountProviders accountProvider) const {
    const Provider* provider = Find(static_cast<std::int32_t>(accountProvider));
    if (!provider || !provider->bind)
        co_return Reply<TovikVoid>{.error = {-1, "暂不支持的绑定方式"}};
    std::vector<RequestValue> values;
    for (const char* key : provider->bindKeys) {
        values.emplace_back();
        if (info_.contains(key)) values.back() = Text(key);
    }
    const auto request = (*provider->bind)(values);
    co_return co_await SendAsync(request);
}

}  // namespace sdk

#include "sdk/account/minigame/tovik_mini_game_sdk.h"

#include <stdexcept>

#include "engine/engine.h"
#include "sdk/account/inner_token.h"
#include "sdk/account/send_async.h"
#include "sdk/core/logger.h"
#include "sdk/core/requests.h"

namespace sdk {

// The response of the account service to a login: the player's profile, and whether the account may
// play.
struct LoginInfoModel : minigame::UserProfile {
    std::int32_t StatusCode = 0;
    std::string StatusMessage;
    std::string AccessTokenValue;
    std::int64_t ExpiresIn = 0;
};
RECORD_NAMES_AND(LoginInfoModel, minigame::UserProfile, (StatusCode, "ret_code"),
                 (StatusMessage, "ret_message"), (AccessTokenValue, "oauth_access_token"),
                 (ExpiresIn, "expires_in"))

}  // namespace sdk

namespace sdk::minigame {
namespace {

constexpr const char* TokenKey = "TovikSdk_MiniGame_InnerToken";
constexpr std::int32_t Success = 1, InFreezeTime = 2008;

Logger& MiniGameLog() {
    return Logger::Of("[ TovikMiniGameSdk ]");
}
InnerAccount& Account() {
    auto* registered = ModuleRegister::Find<IRegisterAccountService>();
    if (auto* account = dynamic_cast<InnerAccount*>(registered)) return *account;
    return engine::Engine::Part<InnerAccount>();
}

}  // namespace

void ICoreBridge::Login(ResultCallable<InnerAccessToken> callable) {
    MiniGameLog().Error("当前平台不支持小游戏 SDK 功能");
    callable.InvokeFailure({-1, "当前环境不支持小游戏平台登录"});
}

void InnerAccount::Setup() {
    token_ = ModuleRegister::Find<IRegisterDataStorage>()->Get<std::optional<InnerAccessToken>>(
        TokenKey);
    MiniGameLog().Info("小游戏平台-账号模块初始化成功");
}

void InnerAccount::SaveToken(const InnerAccessToken& token) {
    token_ = token;
    ModuleRegister::Find<IRegisterDataStorage>()->Set(TokenKey, token);
}

void InnerAccount::InnerLogout() {
    token_.reset();
    profile_.reset();
    ModuleRegister::Find<IRegisterDataStorage>()->DeleteKey(TokenKey);
}

void InnerAccount::Logout() {
    InnerLogout();
    OnLogout.Call();
}

void InnerAccount::Login(LoginCallable callable) {
    engine::Detach(RunLogin(std::move(callable)), "a login inside another app", GetLife());
}

engine::Task<> InnerAccount::RunLogin(LoginCallable callable) {
    for (bool isFirst = true;; isFirst = false) {
        const bool isKnown = token_.has_value();
        if (!isKnown) {
            const Reply<InnerAccessToken> token = co_await CallAsync<InnerAccessToken>(
                [this](auto answer) { bridge_->Login(std::move(answer)); });
            if (!token) co_return callable.InvokeFailure(token.error);
            SaveToken(*token);
        }
        const auto request = MiniGameVerifyLimitRequest({isKnown});
        const Reply<LoginInfoModel> status = co_await SendAsync(request);
        if (!status && status.error.Code == AccountError::InnerTokenHasExpiredCode && isFirst) {
            MiniGameLog().Warning("内部授权令牌已过期，尝试重新登录完整流程");
            InnerLogout();
            continue;
        }
        if (!status) co_return callable.InvokeFailure(status.error);
        if (status->StatusCode == InFreezeTime && callable.OnFreezeTime) {
            const auto revoke = [this, life = GetLife()](const LoginCallable& newCallable) {
                if (!life.Ended())
                    engine::Detach(Revoke(newCallable), "revoking an account deletion", life);
            };
            const auto isUsed = std::make_shared<bool>(false);
            co_return callable.OnFreezeTime(
                {status->StatusMessage,
                 [=] {
                     if (std::exchange(*isUsed, true))
                         return MiniGameLog().Warning(
                             "当前 RevokeFreezeTimeHelper 已失效，无法重复调用 RevokeFreezeTime "
                             "方法，请重新发起登录");
                     revoke(callable);
                 },
                 revoke});
        }
        if (status->StatusCode != Success || status->AccessTokenValue.empty()) {
            MiniGameLog().Error("账号登录失败，账号被限制登录: {}", status->StatusCode);
            co_return callable.InvokeFailure({status->StatusCode, status->StatusMessage});
        }
        MiniGameLog().Info("账号登录成功");
        profile_ = *status;
        callable.InvokeSuccess({status->AccessTokenValue, status->ExpiresIn}, *status);
        co_return OnLogin.Call();
    }
}

engine::Task<> InnerAccount::Revoke(LoginCallable callable) {
    const auto request = MiniGameRevokeFreezeTimeRequest();
    const Reply<TovikVoid> revoked = co_await SendAsync(request);
    if (!revoked) {
        MiniGameLog().Error("撤销冷静期行为失败 - {} | {}", revoked.error.Code,
                            revoked.error.Message);
        co_return callable.InvokeFailure(revoked.error);
    }
    MiniGameLog().Info("撤销冷静期行为成功，重新发起限制验证");
    co_await RunLogin(callable);
}

std::optional<ModelInnerToken> InnerAccount::InnerToken() const {
    if (!token_) return {};
    return ModelInnerToken{token_->TokenValue, token_->RefreshToken,
                           JWTHelper::GetSubValue(token_->TokenValue)};
}

std::optional<ModelProfile> InnerAccount::Profile() const {
    if (!profile_) return {};
    return ModelProfile{profile_->UID, profile_->DispalyName};
}

void InnerAccount::RefreshInnerToken(ResultCallable<> callable) {
    if (!token_) return callable.InvokeFailure({401, "当前没有登录令牌"});
    const std::string app = ModuleRegister::Find<IRegisterConfiguration>()->Base().AppID;
    ModuleRegister::Find<IRegisterNetwork>()->Send(
        MiniGameRefreshTokenRequest({app, "refresh_token", token_->RefreshToken}),
        ResultCallable<InnerAccessToken>{
            .Owner = GetLife(),
            .OnSuccessCallable =
                [this, callable](const InnerAccessToken& token) {
                    SaveToken(token);
                    callable.InvokeSuccess();
                    OnLogin.Call();
                },
            .OnFailureCallable =
                [callable](const ServiceError& error) { callable.InvokeFailure(error); }});
}

void TovikMiniGameSdk::Login(LoginCallable callable) {
    if (!ModuleRegister::Service().SetupDone())
        throw std::logic_error("[TovikMiniGameSdk] 未初始化核心包模块");
    Account().Login(std::move(callable));
}
void TovikMiniGameSdk::Logout() {
    Account().Logout();
}
bool TovikMiniGameSdk::DebugLog() {
    return MiniGameLog().Enable();
}
void TovikMiniGameSdk::SetDebugLog(bool enable) {
    MiniGameLog().SetEnable(enable);
}

}  // namespace sdk::minigame

#include "sdk/account/account_manager.h"

#include "sdk/account/codes.h"
#include "sdk/account/errors.h"
#include "sdk/account/log.h"
#include "sdk/core/requests.h"

namespace sdk {
namespace {

std::string TokenKey() {
    return AccountKey("-InnerToken");
}

}  // namespace

std::int32_t BoundLoginCategory() {
    return IsMainland() ? LoginOptions::Phone : LoginOptions::Email;
}

void AccountManager::Initialize() {
    NotificationCenter::Default().AddObserver(
        *this, NotificationSdkKeys::ServerConfigUpdated, [this](const AppServerConfig& config) {
            std::string enabled;
            for (const AppAuthItem& item : config.AuthItems)
                if (item.Enable)
                    enabled.append(enabled.empty() ? "" : ", ")
                        .append(LoginOptions::From(item.Category).ToString());
            AccountLog().Info("当前开启了 [{}] 登录渠道", enabled);
            Settings.Update(config);
        });
    Records.Initialize();
    LoadSavedToken();
}

void AccountManager::LoadSavedToken() {
    token_ =
        ModuleRegister::Find<IRegisterDataStorage>()->Get<std::optional<InnerToken>>(TokenKey());
    if (token_ && token_->Value.empty()) token_.reset();
    isSaved_ = token_.has_value();
}

void AccountManager::SaveToken() {
    ModuleRegister::Find<IRegisterDataStorage>()->Set(TokenKey(), *token_);
    isSaved_ = true;
}

void AccountManager::TryToken(const InnerToken& token) {
    token_ = token;
    isSaved_ = false;
    Records.SaveOrUpdateInnerToken(token);
    NotificationCenter::Default().Post(AccountNotifications::InnerLoginSuccess);
}

void AccountManager::RestoreToken(const InnerToken& previous) {
    // If the failed login was for the same account, keeps token_, because it may be newer than
    // `previous`.
    if (!IsCurrent(previous)) token_ = previous;
    SaveToken();
}

void AccountManager::SetCurrent(const InnerToken& token, UserProfile profile) {
    token_ = token;
    SaveToken();
    profile.LoginCategory = token.Category();
    Records.SaveOrUpdateLoginRecord(token, profile);
    profile_ = std::move(profile);
}

UserProfile AccountManager::CompleteLogin(UserProfile completed) {
    SetCurrent(InnerToken(*token_), std::move(completed));
    const UserProfile profile = *profile_;  // a copy, because an observer may log the player out
    extraData_ = {{"nppa_status", std::to_string(profile.NppaStatus)},
                  {"adult", profile.IsAdult ? "true" : "false"},
                  {"remain_time", std::to_string(profile.RemainTime)}};
    NotificationCenter::Default().Post(AccountNotifications::UserLoginSuccess);
    return profile;
}

void AccountManager::Logout() {
    if (!token_) return;
    token_.reset();
    profile_.reset();
    extraData_.clear();
    ModuleRegister::Find<IRegisterDataStorage>()->DeleteKey(TokenKey());
    AccountLog().Info("当前账号已登出");
    NotificationCenter::Default().Post(AccountNotifications::Logout);
}

engine::Task<Reply<InnerToken>> AccountManager::RefreshToken(InnerToken token) {
    const std::string app = ModuleRegister::Find<IRegisterConfiguration>()->Base().AppID;
    return RequestNewToken(
        token, PostRefreshInnerTokenRequest({app, "refresh_token", token.RefreshToken}));
}

engine::Task<Reply<InnerToken>> AccountManager::RefreshCategory(InnerToken player,
                                                                std::int32_t loginCategory,
                                                                std::string name) {
    if (!IsCurrent(player)) co_return Reply<InnerToken>{.error = AccountChanged()};
    const std::string& old = token_->RefreshToken;
    const auto request = name.empty() ? PostRefreshOptionTokenRequest({loginCategory, old})
                                      : PostRefreshNamedTokenRequest({loginCategory, old, name});
    co_return co_await RequestNewToken(*token_, request);
}

engine::Task<Reply<InnerToken>> AccountManager::RequestNewToken(
    InnerToken token, TovikRequestAbstract<InnerToken> request) {
    Reply<InnerToken> reply = co_await SendAsync(request);
    if (reply && reply->Value.empty()) reply = {.error = {-1, "刷新结果缺少令牌"}};
    if (!reply) {
        AccountLog().Warning("刷新 InnerToken 失败 - {} - {}", reply.error.Code,
                             reply.error.Message);
        co_return reply;
    }
    AccountLog().Info("刷新 InnerToken 成功");
    Records.SaveOrUpdateInnerToken(*reply);
    if (token_ && token_->Value == token.Value) {
        token_ = *reply;
        if (isSaved_) SaveToken();
    }
    co_return reply;
}

engine::Task<Reply<UserProfile>> AccountManager::RefreshUserProfile() {
    const InnerToken previous = token_.value_or(InnerToken());
    const auto request = GetUserProfileRequest();
    Reply<UserProfile> reply = co_await SendAsync(request);
    if (reply && !IsCurrent(previous)) reply = {.error = AccountChanged()};
    if (!reply) {
        AccountLog().Warning("更新当前用户信息失败 - {} - {}", reply.error.Code,
                             reply.error.Message);
        co_return reply;
    }
    AccountLog().Info("更新当前用户信息成功");
    if (reply->LoginCategory == -1) reply.value.LoginCategory = token_->Category();
    profile_ = *reply;
    Records.SaveOrUpdateUserProfile(*reply);
    co_return reply;
}

engine::Task<Reply<UserProfile>> AccountManager::UpdateProfile() {
    Reply<UserProfile> profile = co_await RefreshUserProfile();
    if (!profile || profile->IsGuest || token_->Category() != LoginOptions::Guest)
        co_return profile;
    const Reply<InnerToken> token = co_await RefreshCategory(*token_, BoundLoginCategory());
    if (!token) co_return Reply<UserProfile>{.error = token.error};
    if (IsCurrent(*token)) SetCurrent(*token, *profile);
    profile.value.LoginCategory = token->Category();
    co_return profile;
}

}  // namespace sdk

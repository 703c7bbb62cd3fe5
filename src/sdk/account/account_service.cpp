#include "sdk/account/account_service.h"

#include "engine/engine.h"
#include "sdk/account/inner_analysis.h"
#include "sdk/account/log.h"
#include "sdk/account/native_bridge.h"
#include "sdk/account/wechat_ticket.h"
#include "sdk/core/requests.h"

namespace sdk {

AccountService& AccountService::Instance() {
    return engine::Engine::Part<AccountService>();
}

void AccountService::PreRegisterModule() {
    ModuleRegister::Service().Register(Instance());
}

void AccountService::Setup() {
    NotificationCenter& notifications = NotificationCenter::Default();
    notifications.AddObserver(*this, AccountNotifications::UserLoginSuccess,
                              [this] { OnLogin.Call(); });
    notifications.AddObserver(*this, AccountNotifications::Logout, [this] { OnLogout.Call(); });
    ModuleRegister::Find<IRegisterLocalization>()->LoadStringsFromResources("account_ui_i18n");
    Manager.Initialize();
    Binding.Initialize();
    if (IsMainland()) {
        OnLogin.Add(GetLife(), [this] { heartbeat_.Start(); });
        OnLogout.Add(GetLife(), [this] { heartbeat_.Stop(); });
    }
    HandleTicketRequests(*this);
    NativeBridge::Instance().Initialize();
    InnerAnalysis::Initialize();
    AccountLog().Info("初始化成功");
}

void AccountService::SendHeartbeat() {
    ModuleRegister::Find<IRegisterNetwork>()->Send(
        PostHeartbeatRequest(),
        ResultCallable<TovikVoid>{
            .OnSuccessCallable = [](const TovikVoid&) { AccountLog().Info("上报心跳成功"); },
            .OnFailureCallable =
                [](const ServiceError& error) {
                    AccountLog().Warning("上报心跳失败 - {} | {}", error.Code, error.Message);
                }});
}

void AccountService::Logout() {
    if (!Manager.CurrentInnerToken()) return;
    Logins.Cancel();
    Manager.Logout();
}

void AccountService::DeleteAccount(const std::string& code, DeleteAccountCallable callable) {
    ModuleRegister::Find<IRegisterNetwork>()->Send(
        DeleteAccountRequest({code, Number(CurrentCodeCategory())}),
        ResultCallable<DeleteAccountResult>{
            .Owner = GetLife(),
            .OnSuccessCallable =
                [this, callable](const DeleteAccountResult& result) {
                    AccountLog().Info("注销申请发起成功");
                    callable.InvokeSuccess(result.DeadLineTime);
                    Logout();
                },
            .OnFailureCallable =
                [callable](const ServiceError& error) {
                    AccountLog().Warning("注销申请发起失败 - {}, {}, {}", error.Code, error.Message,
                                         error.TraceID);
                    callable.InvokeFailure(error);
                }});
}

void AccountService::UpdateProfile(UpdateProfileCallable callable) {
    engine::Detach(
        [=, this]() -> engine::Task<> {
            const Reply<UserProfile> profile = co_await Manager.UpdateProfile();
            profile ? callable.InvokeSuccess() : callable.InvokeFailure(profile.error);
        },
        "a profile", GetLife());
}

std::vector<UserProfile> AccountService::GetLocalRecord() const {
    std::vector<UserProfile> profiles;
    for (const LoginRecord& record : Manager.Records.GetLoginRecords())
        profiles.push_back(record.Profile);
    return profiles;
}

void AccountService::RemoveLocalRecord(const std::string& uid) {
    if (const std::optional<LoginRecord> record = Manager.Records.FindUser(uid))
        Manager.Records.RemoveLoginRecord(record->Token.Sub());
}

std::optional<ModelInnerToken> AccountService::InnerToken() const {
    const auto& token = Manager.CurrentInnerToken();
    if (!token) return {};
    return ModelInnerToken{token->Value, token->RefreshToken, token->Sub()};
}

std::optional<ModelProfile> AccountService::Profile() const {
    const auto& profile = Manager.CurrentUserProfile();
    if (!profile) return {};
    return ModelProfile{profile->ID, profile->DispalyName, profile->GetLoginOption().Name,
                        profile->IsGuest};
}

void AccountService::RefreshInnerToken(ResultCallable<> callable) {
    const std::optional<sdk::InnerToken> token = Manager.CurrentInnerToken();
    if (!token) return callable.InvokeFailure({401, "当前没有登录令牌"});
    engine::Detach(
        [=, this]() -> engine::Task<> {
            const Reply<sdk::InnerToken> refreshed = co_await Manager.RefreshToken(*token);
            if (!refreshed)
                callable.InvokeFailure(refreshed.error);
            else if (!Manager.IsCurrent(*refreshed))
                callable.InvokeFailure({401, AccountChanged().Message});
            else
                callable.InvokeSuccess();
        },
        "a refresh of the token", GetLife());
}

}  // namespace sdk

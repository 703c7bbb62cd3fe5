#include "sdk/account/user_center/user_center.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <nlohmann/json.hpp>

#include "engine/device/native.h"
#include "engine/engine.h"
#include "sdk/account/account_service.h"
#include "sdk/account/account_ui.h"
#include "sdk/account/native_bridge.h"
#include "sdk/core/logger.h"
#include "sdk/core/service_hosts.h"
#include "sdk/core/string_utils.h"

namespace sdk {
namespace {

constexpr std::int32_t Refused = -100;

Logger& UserCenterLog() {
    return Logger::Of("[ TovikUserCenter ]");
}

const std::string& Host(const TovikConfiguration& app) {
    const ServiceHosts& hosts = ServiceHosts::Current();
    switch (app.Environment) {
        case ServiceEnvironment::DevelopLocal:
            return hosts.userCenterLocal;
        case ServiceEnvironment::Internal:
            return hosts.userCenterInternal;
        case ServiceEnvironment::Preview:
            return hosts.userCenterPreview;
        default:
            return IsMainland() ? hosts.userCenter : hosts.userCenterOverseas;
    }
}

// Returns the provider with this name on the page, Unknown if there is none.
AccountProviders FindProvider(const std::string& name) {
    constexpr std::pair<const char*, AccountProviders> Names[] = {
        {"facebook", AccountProviders::Facebook}, {"twitter", AccountProviders::Twitter},
        {"google", AccountProviders::Google},     {"apple", AccountProviders::Apple},
        {"wechat", AccountProviders::WeChat},     {"qq", AccountProviders::QQ},
        {"taptap", AccountProviders::TapTap},     {"douyin", AccountProviders::Douyin},
    };
    for (const auto& [providerName, provider] : Names)
        if (name == providerName) return provider;
    return AccountProviders::Unknown;
}

template <class... Arguments>
void Notify(const std::function<void(Arguments...)>& action,
            const std::type_identity_t<Arguments>&... arguments) {
    const auto copy = action;  // a copy, because the callback may be replaced while it runs
    if (copy) copy(arguments...);
}

// The methods that the page of the user center can call by name. If the page passes a callback ID
// to a method, the result is sent to the page later, through the native class UserCenterCallback.
class UserCenterHandler : public engine::Owner {
  public:
    UserCenterHandler() {
        NotificationCenter& notifications = NotificationCenter::Default();
        notifications.AddObserver(*this, "kUserCenterOpenMessage", [this] {
            UserCenterLog().Info("个人中心页面即将打开");
            const auto profile = Account().Manager.CurrentUserProfile();
            isGuest_ = profile && profile->IsGuest;
            Notify(observer.OnOpenAction);
        });
        notifications.AddObserver(*this, "kUserCenterCloseMessage", [this] {
            UserCenterLog().Info("个人中心页面已经关闭");
            Notify(observer.OnClosedAction);
        });
    }

    std::string GetUrl() {
        const TovikConfiguration& app = ModuleRegister::Find<IRegisterConfiguration>()->Base();
        const auto* localization = ModuleRegister::Find<IRegisterLocalization>();
        return fmt::format("{}/game-user-center/home?isMainland={}&language={}&channel={}",
                           Host(app), IsMainland(),
                           TovikStringUtils::EscapeUri(localization->CurrentLanguageCode()),
                           TovikStringUtils::EscapeUri(app.Channel));
    }
    std::string GetCurrentTokenValue() {
        return Account().Manager.CurrentInnerToken().value_or(InnerToken()).Value;
    }
    std::string GetWebConfig() {
        const auto current = Account().Profile();
        engine::Json accounts = engine::Json::array();
        for (const UserProfile& profile : Account().GetLocalRecord()) {
            const LoginOption option = profile.GetLoginOption();
            const bool hasAccount =
                option.Id == LoginOptions::Email || option.Id == LoginOptions::Phone;
            accounts.push_back({{"id", profile.ID},
                                {"title", profile.IsGuest ? "guest"
                                          : hasAccount    ? profile.Account
                                                          : profile.CorrelatedName},
                                {"identity", boost::to_lower_copy(option.Name)},
                                {"current", current && current->UserID == profile.ID}});
        }
        engine::Json config = {
            {"clientID", ModuleRegister::Find<IRegisterConfiguration>()->Base().AppID},
            {"accounts", accounts},
            {"deviceModel", ModuleRegister::Find<IRegisterNativePlatformInfo>()->DeviceModel()}};
        if (current) config["gameRoleId"] = current->UserID;
        return engine::JsonText(config, engine::Layout::Indented);
    }

    void SwitchAccount(const std::string& callbackId, const std::string& id) {
        UserCenterLog().Info("个人中心调用了 - 切换账号: callbackId={}, id={}", callbackId, id);
        const auto current = Account().Profile();
        if (!Account().Manager.Records.FindUser(id))
            return SendResult(callbackId, {Refused, "账号不存在"});
        if (current && current->UserID == id) return SendResult(callbackId, {Refused, "当前账号"});
        Account().Logins.SwitchAccount(
            id, {.Owner = GetLife(),
                 .OnSuccess =
                     [=, this,
                      indicator = std::make_shared<LoadingIndicator>()](const AccessToken& token) {
                         const UserProfile profile = *Account().Manager.CurrentUserProfile();
                         isGuest_ = profile.IsGuest;
                         SendResult(callbackId);
                         Notify(observer.OnAccountSwitchedAction, token, profile);
                     },
                 .OnFailure = [=, this](const auto& error) { SendResult(callbackId, error); }});
    }
    void SwitchOtherAccount() {
        UserCenterLog().Info("个人中心切换其他账号");
        Logout();
        Notify(observer.OnSwitchOtherAccountAction);
    }
    void DeleteLoginRecord(const std::string& id) {
        UserCenterLog().Info("个人中心删除登录记录: {}", id);
        Account().RemoveLocalRecord(id);
    }
    void Logout() {
        UserCenterLog().Info("个人中心调用了 - 登出");
        Account().Logout();
        Notify(observer.OnLogoutAction);
    }

    void BindProviderAccount(const std::string& callbackId, const std::string& providerName) {
        UserCenterLog().Info("个人中心调用了 - 绑定账号: callbackId={}, providerName={}",
                             callbackId, providerName);
        const AccountProviders provider = FindProvider(providerName);
        if (provider == AccountProviders::Unknown)
            return SendResult(callbackId, {Refused, "未知绑定渠道"});
        if (Account().Binding.IsBinding())
            return SendResult(callbackId, {Refused, "已有绑定账号正在进行中"});
        Account().Binding.BindProvider(
            provider,
            {.Owner = GetLife(),
             .OnSuccess =
                 [=, this, indicator = std::make_shared<LoadingIndicator>()](
                     const UserProfile& profile, bool isGuestToUser) {
                     SendResult(callbackId);
                     if (isGuestToUser) OnIdentityChanged(profile);
                 },
             .OnFailure = [=, this](const auto& error) { SendResult(callbackId, error); }});
    }
    void UpdateUserProfile(const std::string& callbackId) {
        UserCenterLog().Info("个人中心调用了 - 更新用户信息: callbackId={}", callbackId);
        Account().UpdateProfile(
            {.Owner = GetLife(),
             .OnSuccess =
                 [=, this] {
                     const auto profile = Account().Manager.CurrentUserProfile();
                     if (isGuest_ && profile && !profile->IsGuest) OnIdentityChanged(*profile);
                     SendResult(callbackId);
                 },
             .OnFailure = [=, this](const auto& error) { SendResult(callbackId, error); }});
    }
    void UnBind(const std::string& callbackId, const std::string& providerId) {
        UserCenterLog().Info("个人中心调用了 - 解绑账号: callbackId={}, providerId={}", callbackId,
                             providerId);
        Account().Binding.UnBindProvider(
            providerId,
            {.Owner = GetLife(),
             .OnSuccess = [=, this,
                           indicator =
                               std::make_shared<LoadingIndicator>()] { SendResult(callbackId); },
             .OnFailure = [=, this](const auto& error) { SendResult(callbackId, error); }});
    }
    void AccountDidDeregister() {
        UserCenterLog().Info("当前账号已被申请注销");
        Notify(observer.OnDeregisterAction);
        Logout();
    }

    BOOST_DESCRIBE_CLASS(UserCenterHandler, (),
                         (GetUrl, GetCurrentTokenValue, GetWebConfig, SwitchAccount,
                          SwitchOtherAccount, DeleteLoginRecord, Logout, BindProviderAccount,
                          UpdateUserProfile, UnBind, AccountDidDeregister),
                         (), ())

    UserCenterObserver observer;

  private:
    static AccountService& Account() { return AccountService::Instance(); }

    void OnIdentityChanged(const UserProfile& profile) {
        isGuest_ = false;
        Notify(observer.OnIdentityChangedAction, profile);
    }

    void SendResult(const std::string& callbackId) const {
        callbacks_.Call("onSuccess", callbackId, engine::JsonText(callbackId));
    }
    void SendResult(const std::string& callbackId, const ServiceError& error) const {
        UserCenterLog().Error("个人中心操作失败: {}, error={} {}", callbackId, error.Code,
                              error.Message);
        callbacks_.Call("onFailure", callbackId, error.Code, error.Message);
    }

    engine::NativeObject callbacks_{AccountNativeNames::UserCenterCallback};
    bool isGuest_ = false;
};

struct UserCenter {
    std::shared_ptr<UserCenterHandler> handler = std::make_shared<UserCenterHandler>();
};

}  // namespace

void TovikUserCenter::OpenUserCenter(UserCenterObserver observer) {
    if (!ModuleRegister::Service().SetupDone()) {
        UserCenterLog().Error("SDK 尚未初始化完成，请检查");
        return;
    }
    if (!engine::NativeObject::HasClass(AccountNativeNames::Account))
        return AccountUI::Current().Toast("当前平台暂不支持个人中心功能", ToastStyle::Normal);
    UserCenterLog().Info("Open User Center");
    auto& handler = engine::Engine::Part<UserCenter>().handler;
    handler->observer = std::move(observer);
    engine::NativeObject(AccountNativeNames::Account)
        .Call("OpenUserCenter", engine::NativeObject(handler));
}

bool TovikUserCenter::DebugLog() {
    return UserCenterLog().Enable();
}
void TovikUserCenter::SetDebugLog(bool enable) {
    UserCenterLog().SetEnable(enable);
}

}  // namespace sdk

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

constexpr std::int32_t REFUSED = -100;

Logger& Log() {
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

// Converts the provider names that the page uses.
AccountProviders FindProvider(const std::string& name) {
    constexpr std::pair<const char*, AccountProviders> NAMES[] = {
        {"facebook", AccountProviders::Facebook}, {"twitter", AccountProviders::Twitter},
        {"google", AccountProviders::Google},     {"apple", AccountProviders::Apple},
        {"wechat", AccountProviders::WeChat},     {"qq", AccountProviders::QQ},
        {"taptap", AccountProviders::TapTap},     {"douyin", AccountProviders::Douyin},
    };
    for (const auto& [known, provider] : NAMES)
        if (name == known) return provider;
    return AccountProviders::Unknown;
}

template <class... Arguments>
void Tell(const std::function<void(Arguments...)>& action,
          const std::type_identity_t<Arguments>&... arguments) {
    const auto kept = action;  // copied: the action may replace the observer
    if (kept) kept(arguments...);
}

// The methods that the page calls by name. Each callback id gets one answer.
class UserCenterHandler : public engine::Owner {
  public:
    UserCenterHandler() {
        NotificationCenter& notifications = NotificationCenter::Default();
        notifications.AddObserver(*this, "kUserCenterOpenMessage", [this] {
            Log().Info("个人中心页面即将打开");
            const auto profile = Account().Manager.CurrentUserProfile();
            isGuest_ = profile && profile->IsGuest;
            Tell(observer.OnOpenAction);
        });
        notifications.AddObserver(*this, "kUserCenterCloseMessage", [this] {
            Log().Info("个人中心页面已经关闭");
            Tell(observer.OnClosedAction);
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
        Log().Info("个人中心调用了 - 切换账号: callbackId={}, id={}", callbackId, id);
        const auto current = Account().Profile();
        if (!Account().Manager.Records.FindUser(id))
            return Answer(callbackId, {REFUSED, "账号不存在"});
        if (current && current->UserID == id) return Answer(callbackId, {REFUSED, "当前账号"});
        Account().Logins.SwitchAccount(
            id, {.Owner = GetLife(),
                 .OnSuccess =
                     [=, this, waiting = std::make_shared<Waiting>()](const AccessToken& token) {
                         const UserProfile profile = *Account().Manager.CurrentUserProfile();
                         isGuest_ = profile.IsGuest;
                         Answer(callbackId);
                         Tell(observer.OnAccountSwitchedAction, token, profile);
                     },
                 .OnFailure = [=, this](const auto& error) { Answer(callbackId, error); }});
    }
    void SwitchOtherAccount() {
        Log().Info("个人中心切换其他账号");
        Logout();
        Tell(observer.OnSwitchOtherAccountAction);
    }
    void DeleteLoginRecord(const std::string& id) {
        Log().Info("个人中心删除登录记录: {}", id);
        Account().RemoveLocalRecord(id);
    }
    void Logout() {
        Log().Info("个人中心调用了 - 登出");
        Account().Logout();
        Tell(observer.OnLogoutAction);
    }

    void BindProviderAccount(const std::string& callbackId, const std::string& providerName) {
        Log().Info("个人中心调用了 - 绑定账号: callbackId={}, providerName={}", callbackId,
                   providerName);
        const AccountProviders provider = FindProvider(providerName);
        if (provider == AccountProviders::Unknown)
            return Answer(callbackId, {REFUSED, "未知绑定渠道"});
        if (Account().Binding.IsBinding())
            return Answer(callbackId, {REFUSED, "已有绑定账号正在进行中"});
        Account().Binding.BindProvider(
            provider, {.Owner = GetLife(),
                       .OnSuccess =
                           [=, this, waiting = std::make_shared<Waiting>()](
                               const UserProfile& profile, bool isGuestToUser) {
                               Answer(callbackId);
                               if (isGuestToUser) ChangeIdentity(profile);
                           },
                       .OnFailure = [=, this](const auto& error) { Answer(callbackId, error); }});
    }
    void UpdateUserProfile(const std::string& callbackId) {
        Log().Info("个人中心调用了 - 更新用户信息: callbackId={}", callbackId);
        Account().UpdateProfile(
            {.Owner = GetLife(),
             .OnSuccess =
                 [=, this] {
                     const auto profile = Account().Manager.CurrentUserProfile();
                     if (isGuest_ && profile && !profile->IsGuest) ChangeIdentity(*profile);
                     Answer(callbackId);
                 },
             .OnFailure = [=, this](const auto& error) { Answer(callbackId, error); }});
    }
    void UnBind(const std::string& callbackId, const std::string& providerId) {
        Log().Info("个人中心调用了 - 解绑账号: callbackId={}, providerId={}", callbackId,
                   providerId);
        Account().Binding.UnBindProvider(
            providerId,
            {.Owner = GetLife(),
             .OnSuccess = [=, this, waiting = std::make_shared<Waiting>()] { Answer(callbackId); },
             .OnFailure = [=, this](const auto& error) { Answer(callbackId, error); }});
    }
    void AccountDidDeregister() {
        Log().Info("当前账号已被申请注销");
        Tell(observer.OnDeregisterAction);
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

    void ChangeIdentity(const UserProfile& profile) {
        isGuest_ = false;
        Tell(observer.OnIdentityChangedAction, profile);
    }

    void Answer(const std::string& callbackId) const {
        callbacks_.Call("onSuccess", callbackId, engine::JsonText(callbackId));
    }
    void Answer(const std::string& callbackId, const ServiceError& error) const {
        Log().Error("个人中心操作失败: {}, error={} {}", callbackId, error.Code, error.Message);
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
        Log().Error("SDK 尚未初始化完成，请检查");
        return;
    }
    if (!engine::NativeObject::HasClass(AccountNativeNames::Account))
        return AccountUI::Current().Toast("当前平台暂不支持个人中心功能", ToastStyle::Normal);
    Log().Info("Open User Center");
    auto& handler = engine::Engine::Part<UserCenter>().handler;
    handler->observer = std::move(observer);
    engine::NativeObject(AccountNativeNames::Account)
        .Call("OpenUserCenter", engine::NativeObject(handler));
}

bool TovikUserCenter::DebugLog() {
    return Log().Enable();
}
void TovikUserCenter::SetDebugLog(bool enable) {
    Log().SetEnable(enable);
}

}  // namespace sdk

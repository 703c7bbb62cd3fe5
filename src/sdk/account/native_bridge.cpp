#include "sdk/account/native_bridge.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/engine.h"
#include "sdk/account/errors.h"
#include "sdk/account/log.h"
#include "sdk/account/login_history_record.h"
#include "sdk/account/tovik_account.h"
#include "sdk/account/wechat_config.h"
#include "sdk/core/crypto_helper.h"
#include "sdk/core/platform_kit.h"

namespace sdk {
namespace {

std::string ToText(const engine::Json& json) {
    return engine::JsonText(json);
}

class AndroidBridge : public INativeBridgeService {
  public:
    AndroidBridge() {
        if (engine::NativeObject::HasClass(AccountNativeNames::PhoneAuth))
            phoneAuth_ = engine::NativeObject(AccountNativeNames::PhoneAuth);
        if (engine::NativeObject::HasClass(AccountNativeNames::WechatAuth))
            wechatAuth_ = engine::NativeObject(AccountNativeNames::WechatAuth);
    }

    void Initialize() override {
        NotificationCenter& notifications = NotificationCenter::Default();
        notifications.AddObserver(*this, NotificationSdkKeys::ServerConfigUpdated,
                                  [this](const AppServerConfig& config) { PrepareOneTap(config); });
        notifications.AddObserver(*this, MoblieCarrierHelper::CloseLoginPage,
                                  [this] { QuitLoginPage(); });
        account_.Call("Initialize");
    }

    void Authorize(const LoginOption& option, ResultCallable<ProviderAuthorize> callable) override {
        if (option.Provider == AccountProviders::MoblieCarrier)
            callable.OnSuccessCallable = [callable](const ProviderAuthorize& steps) {
                HandleOneTapStep(steps.Text("rawData"), callable);
            };
        account_.Call("Authorize", option.Provider,
                      AndroidBridgeCallable<ProviderAuthorize>::New(std::move(callable)));
    }

    void RegenerateGuestId() override { account_.Call("RegenerateGuestId"); }

    void AccelerateLoginPage(ResultCallable<MoblieCarrierAuthResult> callable) override {
        AccountLog().Info("执行一键登录原生页面预取号");
        if (!phoneAuth_) {
            constexpr const char* Missing = "一键登录模块未集成，无法使用一键登录功能";
            AccountLog().Warning("{}", Missing);
            return callable.InvokeFailure({-1, Missing});
        }
        auto* agreement = ModuleRegister::Find<IRegisterAgreementService>();
        phoneAuth_.Call("AccelerateLoginPage",
                        ToText({{"termsUrl", agreement->GetTermsOfUseURL()},
                                {"privacyUrl", agreement->GetPrivacyProtocolURL()},
                                {"childUrl", agreement->GetChildProtocolURL()}}),
                        AndroidBridgeCallable<MoblieCarrierAuthResult>::New(std::move(callable)));
    }
    void QuitLoginPage() override {
        AccountLog().Info("执行关闭一键登录原生页面");
        if (phoneAuth_) phoneAuth_.Call("QuitLoginPage");
    }

    void TryOpenMiniGame(const IMiniGameConfig& config) override {
        if (config.GetLoginOption().Provider != AccountProviders::WeChat) {
            AccountLog().Warning("未实现 {} 相关小程序桥接实现，无法打开小程序。", config.Name());
            return;
        }
        account_.Call("OpenWeChatMiniGame", ToText({{"miniGameOriginId", config.GameIdentifier()},
                                                    {"environment", config.Environment()},
                                                    {"path", config.Path()}}));
    }

    void ContinueAuthorizeProcess(const std::string& nativeData) override {
        if (wechatAuth_)
            wechatAuth_.Call("ContinueAuthorizeProcess", nativeData);
        else
            AccountLog().Warning("微信授权模块未集成，无法继续微信授权流程");
    }

    void OpenConsumerService(const std::string& url) override {
        account_.Call("OpenConsumerService", url);
    }
    void Toast(const std::string& message) override { account_.Call("ShowToast", message); }

    void EnableAnalysis(const std::string& accessKeyId, const std::string& accessKeySecret,
                        const std::string& endPoint) override {
        const auto* configuration = ModuleRegister::Find<IRegisterConfiguration>();
        account_.Call("EnableAnalysis", ToText({{"accessKeyId", accessKeyId},
                                                {"accessKeySecret", accessKeySecret},
                                                {"endPoint", endPoint},
                                                {"app_id", configuration->Base().AppID},
                                                {"sdk_version", TovikAccount::Version}}));
    }
    void ReportAnalysisEvent(const std::string& eventName, const std::string& json) override {
        account_.Call("ReportAnalysisEvent", eventName, json);
    }

  private:
    static void HandleOneTapStep(const std::string& rawData,
                                 const ResultCallable<ProviderAuthorize>& callable) {
        if (rawData.empty())
            return callable.InvokeFailure({-1, "一键登录返回数据异常，缺少 rawData 字段"});
        const auto step =
            engine::ReadRecord<MoblieCarrierAuthResult>(rawData, "rawData", engine::Keys::AnyCase);
        if (!step) return callable.InvokeFailure({-1, "一键登录返回数据解析异常"});
        MoblieCarrierHelper::HandleMoblieCarrierResult(*step, callable);
    }

    // If one-tap login is enabled, asks the carrier for the phone number in advance, so that the
    // carrier's login page opens faster. Called when the first server configuration arrives, and
    // not again for later ones.
    void PrepareOneTap(const AppServerConfig& config) {
        NotificationCenter::Default().RemoveObserver(
            *this, NotificationSdkKeys::ServerConfigUpdated.Identifier);
        for (const AppAuthItem& item : config.AuthItems) {
            if (item.Category != LoginOptions::MoblieCarrier || !item.Enable) continue;
            AccountLog().Info("一键登录开关已开启，开始预取号");
            AccelerateLoginPage({});
        }
    }

    engine::NativeObject account_{AccountNativeNames::Account};
    engine::NativeObject phoneAuth_, wechatAuth_;  // empty: the build lacks the native class
};

// For builds without native classes. Supports only guest logins.
class DefaultBridge : public INativeBridgeService {
  public:
    void Initialize() override {}
    void Authorize(const LoginOption& option, ResultCallable<ProviderAuthorize> callable) override {
        if (option.Id != LoginOptions::Guest)
            return callable.InvokeFailure({-1, "当前平台暂不支持此登录"});
        const auto* platform = ModuleRegister::Find<IRegisterNativePlatformInfo>();
        callable.InvokeSuccess(
            ProviderAuthorize({{"guest_id", ModuleRegister::Find<IRegisterDataStorage>()->Get(
                                                GuestKey(), platform->DeivceUniqueIdentifier())},
                               {"channel", "pc"}}));
    }
    void RegenerateGuestId() override {
        ModuleRegister::Find<IRegisterDataStorage>()->Set(GuestKey(), CryptoHelper::NewUuid());
    }
    void OpenConsumerService(const std::string&) override {
        AccountLog().Error("当前平台不支持打开客服服务");
        throw std::logic_error("当前平台不支持打开客服服务");
    }
    void Toast(const std::string& message) override { AccountLog().Info("Toast: {}", message); }

  private:
    static std::string GuestKey() { return AccountKey("_GuestId"); }
};

}  // namespace

void INativeBridgeService::AccelerateLoginPage(ResultCallable<MoblieCarrierAuthResult> callable) {
    callable.InvokeFailure({-1, "当前平台暂不支持功能"});
}
void INativeBridgeService::TryOpenMiniGame(const IMiniGameConfig&) {
    AccountLog().Warning("未实现小程序跳转接口，无法打开小程序。");
}
void INativeBridgeService::ContinueAuthorizeProcess(const std::string&) {
    AccountLog().Warning("继续授权流程失败，未实现接口方法");
}
void INativeBridgeService::EnableAnalysis(const std::string&, const std::string&,
                                          const std::string&) {
    AccountLog().Info("未实现数据分析服务接口，无法启用数据分析功能。");
}
void INativeBridgeService::ReportAnalysisEvent(const std::string&, const std::string&) {
    AccountLog().Info("未实现数据分析服务接口，无法上报数据分析事件。");
}

INativeBridgeService& NativeBridge::Instance() {
    struct Bridge {
        std::unique_ptr<INativeBridgeService> bridge = [] {
            if (engine::NativeObject::HasClass(AccountNativeNames::Account))
                return std::unique_ptr<INativeBridgeService>(std::make_unique<AndroidBridge>());
            return std::unique_ptr<INativeBridgeService>(std::make_unique<DefaultBridge>());
        }();
    };
    return *engine::Engine::Part<Bridge>().bridge;
}

bool OpenContactUs() {
    if (!ModuleRegister::Service().Get("SDK.TovikCustomerService")) {
        AccountLog().Warning("未接入客服服务 SDK");
        return false;
    }
    AccountLog().Info("通知打开联系客服界面");
    NotificationCenter::Default().Post("SDK.OpenContactUs.Message");
    return true;
}

}  // namespace sdk

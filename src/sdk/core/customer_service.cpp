#include "sdk/core/customer_service.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/device/application.h"
#include "engine/engine.h"
#include "engine/files/digest.h"
#include "sdk/core/logger.h"
#include "sdk/core/notification_center.h"
#include "sdk/core/platform_kit.h"
#include "sdk/core/service_hosts.h"

namespace sdk {
namespace {

Logger& CustomerServiceLog() {
    return Logger::Of("[ TovikCustomer ]");
}

// The native class that opens the help page.
class CustomerServiceWrapper {
  public:
    void OpenCustomerService(const std::string& url) {
        if (!engine::Application::OpenUrl(url))
            throw engine::NativeError("Cannot open the help page in a browser");
    }
    BOOST_DESCRIBE_CLASS(CustomerServiceWrapper, (), (OpenCustomerService), (), ())
};
const engine::NativeClass<CustomerServiceWrapper> wrapper(NativeNames::CustomerService);

std::string HelpPageUrl(const CustomerInfo& info) {
    const TovikConfiguration& configuration =
        ModuleRegister::Find<IRegisterConfiguration>()->Base();
    const auto* platform = ModuleRegister::Find<IRegisterNativePlatformInfo>();
    const auto* account = ModuleRegister::Find<IRegisterAccountService>();
    const auto token =
        account && account->Profile() ? account->InnerToken() : std::optional<ModelInnerToken>();
    const engine::Json parameters = {
        {"token", token ? token->Value : ""},
        {"appId", configuration.AppID},
        {"deviceId", platform ? platform->DeivceUniqueIdentifier() : ""},
        {"gameUid", info.CustomerId},
        {"appName", info.CustomerAppName},
        {"gameUserName", info.CustomerName},
        {"channel", configuration.Channel}};
    const ServiceHosts& hosts = ServiceHosts::Current();
    const std::string& host =
        configuration.Environment == ServiceEnvironment::Internal  ? hosts.helpInternal
        : configuration.Environment == ServiceEnvironment::Preview ? hosts.helpPreview
                                                                   : hosts.help;
    return host + "/pages/index/index?params=" + engine::ToBase64(engine::JsonText(parameters));
}

}  // namespace

void CustomerServiceModule::Setup() {
    NotificationCenter::Default().AddObserver(*this, TovikCustomerService::OpenMessage,
                                              [this] { OpenWebUI({}, {}); });
}

void CustomerServiceModule::OpenWebUI(const CustomerInfo& info, const ResultCallable<>& callable) {
    if (isRunning_) return CustomerServiceLog().Warning("客服会话界面正在打开中, 请稍后再试");
    isRunning_ = true;
    CustomerServiceLog().Info("准备打开客服会话界面, 应用名: {}", info.CustomerAppName);
    std::string failure;
    try {
        const std::string url = HelpPageUrl(info);
        CustomerServiceLog().Info("打开客服会话界面: {}", url.substr(0, url.find('=') + 1));
        engine::NativeObject(NativeNames::CustomerService).Call("OpenCustomerService", url);
    } catch (const std::exception& error) {
        failure = error.what();
    }
    isRunning_ = false;
    if (failure.empty()) return callable.InvokeSuccess();
    CustomerServiceLog().Error("{}", failure);
    callable.InvokeFailure({-1, failure});
}

void TovikCustomerService::OpenUI(const CustomerInfo& info, const ResultCallable<>& callable) {
    if (!ModuleRegister::Service().SetupDone())
        throw std::logic_error("[TovikCustomerService] 请先调用核心模块初始化方法");
    engine::Engine::Part<CustomerServiceModule>().OpenWebUI(info, callable);
}

}  // namespace sdk

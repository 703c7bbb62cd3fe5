#include "sdk/core/internal_configuration.h"

#include "engine/tasks/wait.h"
#include "sdk/core/logger.h"
#include "sdk/core/notification_center.h"
#include "sdk/core/requests.h"
#include "sdk/core/service_hosts.h"

namespace sdk {
namespace {

constexpr int UpdateInterval = 600'000, RetryInterval = 10'000;  // milliseconds

}  // namespace

std::string InternalConfiguration::ServiceApiBaseURL() const {
    const ServiceHosts& hosts = ServiceHosts::Current();
    const bool isMainland = base_.Target == ServiceTarget::Mainland;
    switch (base_.Environment) {
        case ServiceEnvironment::Release:
            if (!isMainland) return hosts.overseas;
            return isSwitchBackUpBaseURL_ ? hosts.mainlandBackup : hosts.mainland;
        case ServiceEnvironment::Internal:
            return hosts.internal;
        case ServiceEnvironment::Invitation:
            return isMainland ? hosts.mainlandSandbox : hosts.overseasSandbox;
        case ServiceEnvironment::Preview:
            return isMainland ? hosts.mainlandPreview : "";
        case ServiceEnvironment::DevelopLocal:
            return isMainland ? hosts.mainlandLocal : hosts.overseasLocal;
    }
    return "";
}

void InternalConfiguration::Setup() {
    NotificationCenter::Default().AddObserver(*this, NotificationSdkKeys::Initialize,
                                              [this] { OnAllSdkInitHandler(); });
    Logger::Core().Info("配置模块初始化成功");
}

void InternalConfiguration::OnAllSdkInitHandler() {
    FetchServerConfig(
        {.Owner = GetLife(),
         .OnSuccessCallable =
             [](const AppServerConfig&) { Logger::Core().Info("初始应用配置获取成功"); },
         .OnFailureCallable =
             [this](const ServiceError& error) {
                 Logger::Core().Error("初始应用配置获取失败，{} - {}", error.Code, error.Message);
                 isSwitchBackUpBaseURL_ = true;
                 FetchServerConfig({});
                 engine::Detach(RetryUntilFetched(), "the app configuration", GetLife());
             }});
    const auto repeat = [](InternalConfiguration& self) -> engine::Task<> {
        for (;;) {
            co_await engine::Delay(UpdateInterval, engine::TimeKind::Unscaled);
            self.FetchServerConfig({});
        }
    };
    engine::Detach(repeat(*this), "the app configuration", GetLife());
}

// Repeats the request every ten seconds until it succeeds, because without the configuration the
// login page can't offer all login methods.
engine::Task<> InternalConfiguration::RetryUntilFetched() {
    for (;;) {
        co_await engine::Delay(RetryInterval, engine::TimeKind::Unscaled);
        if (isUpdated_) co_return;
        FetchServerConfig({});
    }
}

void InternalConfiguration::StoreServerConfig(const AppServerConfig& config) {
    serverConfig_ = config;
    isUpdated_ = true;
    NotificationCenter::Default().Post(NotificationSdkKeys::ServerConfigUpdated, config);
}

void InternalConfiguration::FetchServerConfig(ResultCallable<AppServerConfig> callable) {
    if (base_.Environment == ServiceEnvironment::Invitation) {
        Logger::Core().Info("当前环境为邀请测试环境，跳过应用配置请求");
        StoreServerConfig({});
        callable.InvokeSuccess({});
        return;
    }
    Logger::Core().Info("发起当前应用配置请求");
    auto* network = ModuleRegister::Find<IRegisterNetwork>();
    if (!network) return callable.InvokeFailure({-1, "The SDK's network module is not registered"});
    const auto* info = ModuleRegister::Find<IRegisterNativePlatformInfo>();
    const auto deviceValue = [&](auto get) {
        return info ? RequestValue((info->*get)()) : RequestValue();
    };
    network->Send(
        GetAppServerConfigRequest({deviceValue(&IRegisterNativePlatformInfo::CodeName),
                                   deviceValue(&IRegisterNativePlatformInfo::PackageName)}),
        ResultCallable<AppServerConfig>{.Owner = GetLife(),
                                        .OnSuccessCallable =
                                            [this, callable](const AppServerConfig& config) {
                                                Logger::Core().Info("获取应用配置成功");
                                                StoreServerConfig(config);
                                                callable.InvokeSuccess(config);
                                            },
                                        .OnFailureCallable =
                                            [callable](const ServiceError& error) {
                                                Logger::Core().Error("获取应用配置失败，{} - {}",
                                                                     error.Code, error.Message);
                                                callable.InvokeFailure(error);
                                            }});
}

}  // namespace sdk

#include "sdk/core/tovik_initializer.h"

#include "engine/engine.h"
#include "sdk/core/agreement.h"
#include "sdk/core/customer_service.h"
#include "sdk/core/data_storage.h"
#include "sdk/core/internal_configuration.h"
#include "sdk/core/localization.h"
#include "sdk/core/logger.h"
#include "sdk/core/network_service.h"
#include "sdk/core/platform_kit.h"

using engine::Engine;

namespace sdk {
namespace {

// Replaces the privacy module (agreement.h) in builds that do not contain it. Returns the URLs from
// the game's configuration.
class InnerAgreementService : public IRegisterAgreementService {
  public:
    explicit InnerAgreementService(const TovikConfiguration& configuration)
        : termsOfUseURL_(configuration.TempTermsOfUseURL),
          privacyProtocolURL_(configuration.TempPrivacyProtocolURL),
          childProtocolURL_(configuration.TempChildProtocolURL) {}

    std::string GetTermsOfUseURL() const override { return termsOfUseURL_; }
    std::string GetPrivacyProtocolURL() const override { return privacyProtocolURL_; }
    std::string GetChildProtocolURL() const override { return childProtocolURL_; }

    void Setup() override {
        Logger::Core().Info("未集成 TovikPrivacy 模块，使用内置临时协议服务。");
        if (termsOfUseURL_.empty())
            Logger::Core().Warning("未配置 TempTermsOfUseURL 地址，请检查。");
        if (privacyProtocolURL_.empty())
            Logger::Core().Warning("未配置 TempPrivacyProtocolURL 地址，请检查。");
        if (childProtocolURL_.empty())
            Logger::Core().Warning("未配置 TempChildProtocolURL 地址，请检查。");
    }

  private:
    std::string termsOfUseURL_, privacyProtocolURL_, childProtocolURL_;
};

struct SdkState {
    bool debugLogAll = false;
    std::unique_ptr<InternalConfiguration> configuration;
    std::unique_ptr<InnerAgreementService> agreement;
};

SdkState& State() {
    return Engine::Part<SdkState>();
}

}  // namespace

void TovikInitializer::PreLoadRuntimeServiceModule() {
    ModuleRegister& modules = ModuleRegister::Service();
    modules.Register(Engine::Part<TovikDataStorage>());
    modules.Register(NativePlatformKit::Service().GetNativeInfo());
    modules.Register(Engine::Part<InternalLocalization>());
    modules.Register(Engine::Part<NetworkService>());
    modules.Register(AgreementService::Service());
    modules.Register(Engine::Part<CustomerServiceModule>());
}

void TovikInitializer::Start(TovikConfiguration configuration) {
    ModuleRegister& modules = ModuleRegister::Service();
    if (!modules.Get(IRegisterAgreementService::IDENTIFIER)) {
        State().agreement = std::make_unique<InnerAgreementService>(configuration);
        modules.Register(*State().agreement);
    }
    if (!modules.Get(IRegisterConfiguration::IDENTIFIER)) {
        State().configuration = std::make_unique<InternalConfiguration>(std::move(configuration));
        modules.Register(*State().configuration);
    }
    modules.Setup();
}

bool TovikInitializer::DebugLog() {
    return Logger::Core().Enable();
}
void TovikInitializer::SetDebugLog(bool enable) {
    Logger::Core().SetEnable(enable);
}

bool TovikInitializer::DebugLogAll() {
    return State().debugLogAll;
}
void TovikInitializer::SetDebugLogAll(bool enable) {
    State().debugLogAll = enable;
    NativePlatformKit::Service().EnableLog(enable);
}

}  // namespace sdk

// The configuration module of the SDK. Selects the server for the game's TovikConfiguration and
// fetches the AppServerConfig from there: at the start, then every ten minutes. If the first
// request fails, it is repeated every ten seconds until one succeeds.
#pragma once

#include "engine/tasks/task.h"
#include "sdk/core/services.h"

namespace sdk {

class InternalConfiguration : public IRegisterConfiguration {
  public:
    explicit InternalConfiguration(TovikConfiguration base) : base_(std::move(base)) {}

    const TovikConfiguration& Base() const override { return base_; }
    std::string ServiceApiBaseURL() const override;
    bool IsUpdated() const override { return isUpdated_; }
    const AppServerConfig& ServerConfig() const override { return serverConfig_; }
    void FetchServerConfig(ResultCallable<AppServerConfig> callable) override;
    void Setup() override;

  private:
    void OnAllSdkInitHandler();
    engine::Task<> RetryUntilFetched();
    void StoreServerConfig(const AppServerConfig& config);

    TovikConfiguration base_;
    bool isUpdated_ = false;
    AppServerConfig serverConfig_;
    // True if the first request has failed. Then the backup server is used.
    bool isSwitchBackUpBaseURL_ = false;
};

}  // namespace sdk

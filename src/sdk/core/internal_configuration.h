// Holds the game's configuration, selects the server for it, and fetches the app's configuration
// from there: at the start, every ten seconds if that fails, and every ten minutes afterwards.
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
    bool isSwitchBackUpBaseURL_ = false;  // true after the first fetch has failed
};

}  // namespace sdk

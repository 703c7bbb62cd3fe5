// What the game told the SDK, where the services are because of it, and what the server says of the
// app: asked for when the SDK has started, every ten seconds until it is known, and every ten
// minutes after.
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
    engine::Task<> FetchUntilKnown();
    void Keep(const AppServerConfig& config);

    TovikConfiguration base_;
    bool isUpdated_ = false;
    AppServerConfig serverConfig_;
    bool isSwitchBackUpBaseURL_ = false;  // since the first fetch failed
};

}  // namespace sdk

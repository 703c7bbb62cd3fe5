// Advertisements that give the player a reward. When the player has watched one, the caller
// receives a token, which proves this, and sends it to the server to get the reward. The number per
// day is limited.
//
//   adData->WatchAd(AdType::Repeated, [](const std::string& token) { ... });
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "data/data_module.h"
#include "data/rewards/ads/ad_platform.h"
#include "data/rewards/ads/ad_service.h"

namespace External {
class NotifyADData;
}

class AdData : public DataModule {
  public:
    using Success = std::function<void(const std::string& token)>;
    using Fail = std::function<void()>;

    AdData();
    explicit AdData(std::shared_ptr<IAdPlatform> platform);

    int adTimes = 0;                 // the number of advertisements watched today
    std::int64_t nextResetTime = 0;  // when adTimes is reset, in seconds since 1970

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void UpdateAdTimes(int times, std::int64_t resetTime);
    // Loads an advertisement in advance. Called when a panel that offers an advertisement opens.
    void CreateAd(AdType typ) { adPlatform_->CreateRewardedVideoAd(typ); }
    // Shows an advertisement. Calls `success` if the player has watched it to the end, otherwise
    // `fail`. Calls neither of them if adTimes has reached the daily limit, or if another
    // advertisement is about to start.
    void WatchAd(AdType typ, Success success, Fail fail = nullptr);
    void CloseAd() { adPlatform_->CloseAd(); }  // as if the player had closed it

  private:
    struct AdWatchContext {
        AdType typ{};
        AdInfo slot;
        Success success;
        Fail fail;
        std::string token;
    };

    void OnNotifyADData(const External::NotifyADData& push);
    engine::Task<> Watch(AdWatchContext context);
    void OnAdClosed(bool isEnded);

    std::shared_ptr<IAdPlatform> adPlatform_;
    AdService adService_;
    // The server's time when the current advertisement was requested. 0: there is none.
    std::int64_t lastOpenADTime_ = 0;
    AdWatchContext currentWatchContext_;
};

struct AdHelper {
    static bool IsReachAdTimes();
};

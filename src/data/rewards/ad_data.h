// Advertisements that pay: the player watches one, and the server gives what it was worth for the
// token that comes of it. The server says how many he has watched today.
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

    int adTimes = 0;                 // watched today
    std::int64_t nextResetTime = 0;  // seconds since 1970

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void UpdateAdTimes(int times, std::int64_t resetTime);
    // For panels that offer one: it is loaded when the player asks for it.
    void CreateAd(AdType typ) { adPlatform_->CreateRewardedVideoAd(typ); }
    // One of the two comes, unless he has reached the limit of the day or is about to watch one.
    void WatchAd(AdType typ, Success success, Fail fail = nullptr);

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
    std::int64_t lastOpenADTime_ = 0;  // of the server's clock; 0: none is watched
    AdWatchContext currentWatchContext_;
};

struct AdHelper {
    static bool IsReachAdTimes();
};

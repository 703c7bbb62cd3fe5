// Shows the rewarded videos of the advertising library on the device. Each video has a listener,
// which the library calls when the video is loaded, fails or is closed.
#pragma once

#include <map>
#include <memory>

#include "data/rewards/ads/ad_platform.h"
#include "engine/device/native.h"
#include "engine/tasks/life.h"

class TencentADListener;

class TencentAPPAdPlatform : public IAdPlatform, public engine::Owner {
  public:
    // The IDs under which the library knows the game and its two kinds of advertisements.
    struct Ids {
        std::string app = "ad-app", repeated = "ad-repeated", firstGift = "ad-first-gift";
    };
    static constexpr const char* Bridge = "ads.RewardedVideos";

    TencentAPPAdPlatform();
    explicit TencentAPPAdPlatform(const Ids& ids);

    void InitAdIds() override;
    std::string CreateRewardedVideoAd(AdType typ) override;
    bool ShowAd(AdType typ) override;
    void CloseAd() override;
    void OnAdClose(AdType typ, std::function<void(bool hasReward)> onClose) override;
    void OffAdClose(AdType typ) override;
    std::optional<AdInfo> GetAdInfo(AdType typ) override;

  private:
    void OnLoaded(AdType typ, const std::shared_ptr<TencentADListener>& listener, bool isLoaded);
    static void ShowLoading(bool isShown);

    std::string appId_;
    std::map<AdType, AdInfo> adIdMap_;
    // The listeners of the videos that were not shown yet.
    std::map<AdType, std::shared_ptr<TencentADListener>> adMap_;
    std::shared_ptr<TencentADListener> curADListener_;  // the listener of the current video
    engine::NativeObject tencentADClass_;
};

// Networks of rewarded advertisements. An advertisement is loaded ahead of time, shown when the
// player asks for it, and says at its end whether he has seen it all.
#pragma once

#include <functional>
#include <optional>
#include <string>

enum class AdType : int { Repeated, FirstGift };

struct AdInfo {
    std::string adId;
    std::string desc;  // names the place in reports, too
};

class IAdPlatform {
  public:
    virtual ~IAdPlatform() = default;

    virtual void InitAdIds() {}
    // Loads one ahead. Gives the id of its place, or nothing.
    virtual std::string CreateRewardedVideoAd(AdType) { return ""; }
    // Now, or as soon as it is loaded. False: there is none.
    virtual bool ShowAd(AdType) { return false; }
    // Of the one that is shown.
    virtual void OnAdClose(AdType, std::function<void(bool hasReward)> /*onClose*/) {}
    virtual void OffAdClose(AdType) {}
    virtual void TrackAdShowEvent(const std::string& /*adType*/, const std::string& /*adUnitId*/) {}
    virtual std::optional<AdInfo> GetAdInfo(AdType) { return std::nullopt; }
};

// Shows nothing.
class EmptyAdPlatform : public IAdPlatform {
  public:
    std::optional<AdInfo> GetAdInfo(AdType) override { return AdInfo{"", "测试环境"}; }
};

// The interface to a provider of advertisements that give a reward. An advertisement is loaded in
// advance and shown when the player starts it. At its end, the listener is notified whether the
// player has watched it completely.
#pragma once

#include <functional>
#include <optional>
#include <string>

enum class AdType : int { Repeated, FirstGift };

struct AdInfo {
    std::string adId;
    std::string desc;  // a description, also used in analytics events
};

class IAdPlatform {
  public:
    virtual ~IAdPlatform() = default;

    virtual void InitAdIds() {}
    // Loads an advertisement in advance. Returns its ID, or an empty string if there is none.
    virtual std::string CreateRewardedVideoAd(AdType) { return ""; }
    // Shows the advertisement now, or as soon as it is loaded. Returns false if there is none.
    virtual bool ShowAd(AdType) { return false; }
    virtual void CloseAd() {}  // ends the current advertisement, if any
    // Set and remove the listener that is notified when the current advertisement ends.
    virtual void OnAdClose(AdType, std::function<void(bool hasReward)> /*onClose*/) {}
    virtual void OffAdClose(AdType) {}

    virtual void TrackAdShowEvent(const std::string& /*adType*/, const std::string& /*adUnitId*/) {}
    virtual std::optional<AdInfo> GetAdInfo(AdType) { return std::nullopt; }
};

// A provider without any advertisements.
class EmptyAdPlatform : public IAdPlatform {
  public:
    std::optional<AdInfo> GetAdInfo(AdType) override { return AdInfo{"", "测试环境"}; }
};

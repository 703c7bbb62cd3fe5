// Replaces the advertising library of a phone. Instead of a real video, shows a page with a
// countdown. A player who closes the page before the end gets no reward. Without a network, no
// advertisement can be loaded.
#pragma once

#include <map>
#include <string>

#include "engine/device/native.h"
#include "ui/account/sdk_view.h"

class RewardedVideoView;

class RewardedVideos : public engine::Owner {
  public:
    void InitSDK(const std::string& appId) { appId_ = appId; }
    // Loads an advertisement and calls onSuccess or onFailed of the listener. When the player
    // closes the advertisement, onClose is called.
    void Load(const std::string& placement, const engine::NativeObject& listener);
    void ShowAd(const std::string& placement);
    void CloseAd();
    BOOST_DESCRIBE_CLASS(RewardedVideos, (), (InitSDK, Load, ShowAd, CloseAd), (), ())

  private:
    std::string appId_;
    // The listeners of the loaded advertisements, by placement.
    std::map<std::string, engine::NativeObject> loaded_;
    engine::NativeObject shown_;  // listener of the advertisement that is open
    SdkView<RewardedVideoView> view_{"AssetRaw/Prefabs/ui/common/rewarded_video", "RewardedVideo"};
};

// The advertising library of this device. It has one advertisement, which costs nothing and is the
// player's own game: a page that counts down. Who closes it before its end gets no reward, and
// without a network there is none to be had.
#pragma once

#include <map>
#include <string>

#include "engine/device/native.h"
#include "ui/account/sdk_view.h"

class RewardedVideoView;

class RewardedVideos : public engine::Owner {
  public:
    void InitSDK(const std::string& appId) { appId_ = appId; }
    // The listener hears onSuccess or onFailed, and after ShowAd onClose.
    void Load(const std::string& placement, const engine::NativeObject& listener);
    void ShowAd(const std::string& placement);
    void CloseAd();
    BOOST_DESCRIBE_CLASS(RewardedVideos, (), (InitSDK, Load, ShowAd, CloseAd), (), ())

  private:
    std::string appId_;
    std::map<std::string, engine::NativeObject> loaded_;  // their listeners, by placement
    engine::NativeObject shown_;
    SdkView<RewardedVideoView> view_{"AssetRaw/Prefabs/ui/common/rewarded_video", "RewardedVideo"};
};

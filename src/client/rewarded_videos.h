// The advertising library of this device. It shows a page that counts down instead of a real
// advertisement. Players who close it early get no reward. Without a network, loading fails.
#pragma once

#include <map>
#include <string>

#include "engine/device/native.h"
#include "ui/account/sdk_view.h"

class RewardedVideoView;

class RewardedVideos : public engine::Owner {
  public:
    void InitSDK(const std::string& appId) { appId_ = appId; }
    // Calls the listener's onSuccess or onFailed. After ShowAd(), its onClose is called.
    void Load(const std::string& placement, const engine::NativeObject& listener);
    void ShowAd(const std::string& placement);
    void CloseAd();
    BOOST_DESCRIBE_CLASS(RewardedVideos, (), (InitSDK, Load, ShowAd, CloseAd), (), ())

  private:
    std::string appId_;
    std::map<std::string, engine::NativeObject> loaded_;  // placement -> listener
    engine::NativeObject shown_;
    SdkView<RewardedVideoView> view_{"AssetRaw/Prefabs/ui/common/rewarded_video", "RewardedVideo"};
};

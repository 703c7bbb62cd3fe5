// Replaces the advertising library of a phone. Instead of a real video, shows a page with a
// countdown. A player who closes the page before the end gets no reward. Without a network, no
// advertisement can be loaded.
#include <cmath>
#include <map>
#include <string>

#include "engine/device/application.h"
#include "engine/device/native.h"
#include "engine/scene/bound_nodes.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "ui/account/sdk_view.h"

using engine::NativeObject;

class RewardedVideoView : public engine::BoundComponent {
  public:
    NODES(engine::Button, btnClose);
    NODES(engine::Text, rest);
    NODES(engine::Slider, watched);
    float seconds = 15;

    bool IsWatched() const { return passed_ >= seconds; }

    void OnFrame() override {
        // Counts real time, because the video continues while the game is paused.
        passed_ += engine::Clock::UnscaledDeltaTime();
        watched->value = std::min(passed_ / seconds, 1.0f);
        rest->text = IsWatched()
                         ? "看完了，关闭后领奖励"
                         : fmt::format("再看 {:.0f} 秒有奖励", std::ceil(seconds - passed_));
    }
    BOOST_DESCRIBE_CLASS(RewardedVideoView, (engine::Component), (seconds), (), ())

  private:
    float passed_ = 0;
};
COMPONENT(RewardedVideoView);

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

static const engine::NativeClass<RewardedVideos> device("ads.RewardedVideos");

void RewardedVideos::Load(const std::string& placement, const NativeObject& listener) {
    if (engine::Application::InternetReachability() == engine::Reachability::None)
        return listener.Call("onFailed", "no network connection");
    loaded_[placement] = listener;
    listener.Call("onSuccess");
}

void RewardedVideos::ShowAd(const std::string& placement) {
    const auto found = loaded_.find(placement);
    if (found == loaded_.end()) return;
    shown_ = found->second;
    loaded_.erase(found);
    view_.Open(
        [this](RewardedVideoView& view) {
            view.btnClose->onClick.Add(GetLife(), [this] { CloseAd(); });
        },
        [this] {
            std::exchange(shown_, {})
                .Call("onFailed", "the page for advertisements could not be loaded");
        });
}

void RewardedVideos::CloseAd() {
    if (!shown_) return;
    const bool isWatched = view_.Get() && view_.Get()->IsWatched();
    view_.Close();
    std::exchange(shown_, {}).Call("onClose", isWatched);
}

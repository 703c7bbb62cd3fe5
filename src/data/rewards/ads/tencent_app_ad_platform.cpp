/*
 * Connects the advertising library's callbacks to the game's requests to load, show and close
 * videos. For each type, at most one video waits in adMap_; ShowAd moves its listener to
 * curADListener_ and loads a successor, at once or when the pending load ends. Each listener holds
 * two actions: one for the result of loading, which leads to OnLoaded, and one for the end of the
 * video, which leads to the caller. After the end, the caller has to call OffAdClose to release
 * the listener.
 */
#include "data/rewards/ads/tencent_app_ad_platform.h"

#include "core/app.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/tasks/wait.h"
#include "net/network_system.h"
#include "ui/panels/messages.h"

using engine::Log;

// Receives the events of one video. The library may call these functions at any time, so they take
// effect in the next frame.
class TencentADListener : public engine::Owner {
  public:
    bool isFail = false, isLoaded = false;
    bool isTrigger = false;  // the player has started the video

    void RegistAction(std::function<void(bool)> action) { action_ = std::move(action); }
    void RegistCloseAction(std::function<void(bool)> action) {
        // The video may have failed or been watched before the caller registers. No further event
        // may follow, so the action runs at once.
        if (isFail || hasReward_) return action(hasReward_);
        closeAction_ = std::move(action);
    }

    void onSuccess() {
        InNextFrame([this] { action_(true); });
    }
    void onFailed(const std::string& error) {
        InNextFrame([this, error] {
            Log::Warning("Ads", "{}", error);
            isFail = true;
            // OnLoaded runs first and removes the loading mask if the player was waiting; only
            // then does Close tell the caller that there is no reward.
            action_(false);
            Close();
        });
    }
    void onClose(bool hasReward) {
        InNextFrame([this, hasReward] {
            hasReward_ = hasReward;
            Close();
        });
    }

    // Makes the three callbacks visible to reflection. A new callback has to be listed here as
    // well.
    BOOST_DESCRIBE_CLASS(TencentADListener, (), (onSuccess, onFailed, onClose), (), ())

  private:
    void InNextFrame(std::function<void()> callback) {
        engine::Detach(CallInNextFrame(std::move(callback)), "Ads", GetLife());
    }
    // Takes the callback by value, because the coroutine must still own it after InNextFrame has
    // returned.
    static engine::Task<> CallInNextFrame(std::function<void()> callback) {
        co_await engine::NextFrame();
        callback();
    }
    void Close() {
        // The action is taken out before it is called, so a failure followed by a close event does
        // not report the end twice.
        if (const auto action = std::exchange(closeAction_, {})) action(hasReward_);
    }

    bool hasReward_ = false;
    std::function<void(bool)> action_, closeAction_;
};

TencentAPPAdPlatform::TencentAPPAdPlatform() : TencentAPPAdPlatform(Ids()) {}

TencentAPPAdPlatform::TencentAPPAdPlatform(const Ids& ids)
    : appId_(ids.app),
      adIdMap_{{AdType::Repeated, {ids.repeated, "持续性广告"}},
               {AdType::FirstGift, {ids.firstGift, "一次性广告"}}} {}

void TencentAPPAdPlatform::InitAdIds() {
    if (tencentADClass_) return;
    // Without the library, tencentADClass_ stays empty; loading then returns an empty ID and
    // ShowAd returns false.
    if (!engine::NativeObject::HasClass(Bridge))
        return Log::Info("Ads", "this device has no advertising library");
    tencentADClass_ = engine::NativeObject(Bridge);
    tencentADClass_.Call("InitSDK", appId_);
}

std::optional<AdInfo> TencentAPPAdPlatform::GetAdInfo(AdType typ) {
    const auto info = adIdMap_.find(typ);
    return info != adIdMap_.end() ? std::optional(info->second) : std::nullopt;
}

std::string TencentAPPAdPlatform::CreateRewardedVideoAd(AdType typ) {
    const std::optional<AdInfo> info = GetAdInfo(typ);
    if (!info || !tencentADClass_) return "";
    // A type that already has a waiting video is not loaded again, even if that video has failed.
    // ShowAd removes failed ones.
    if (!adMap_.contains(typ)) {
        const auto listener = std::make_shared<TencentADListener>();
        // The listener stores this action, so a shared pointer to itself in the capture would keep
        // it alive forever.
        listener->RegistAction(
            [self = engine::Ref(this), typ, weak = std::weak_ptr(listener)](bool isLoaded) {
                const auto listener = weak.lock();
                if (self && listener) self->OnLoaded(typ, listener, isLoaded);
            });
        adMap_[typ] = listener;
        tencentADClass_.Call("Load", info->adId, engine::NativeObject(listener));
    }
    return info->adId;
}

bool TencentAPPAdPlatform::ShowAd(AdType typ) {
    const std::optional<AdInfo> info = GetAdInfo(typ);
    if (!info || !tencentADClass_) return false;
    const auto found = adMap_.find(typ);
    if (found != adMap_.end()) {
        CloseAd();
        curADListener_ = found->second;
        // Must happen before CreateRewardedVideoAd, which loads nothing while the type still has
        // an entry.
        adMap_.erase(found);
        if (!curADListener_->isFail) {
            curADListener_->isTrigger = true;
            if (curADListener_->isLoaded) {
                tencentADClass_.Call("ShowAd", info->adId);
                CreateRewardedVideoAd(typ);
            } else {
                // The result is true although nothing is visible yet: OnLoaded starts the video
                // later, because isTrigger is set.
                ShowLoading(true);
            }
            return true;
        }
        curADListener_.reset();
    }
    // Reached if no video was waiting or the waiting one had failed. This attempt fails, but the
    // new load serves the next one.
    CreateRewardedVideoAd(typ);
    return false;
}

void TencentAPPAdPlatform::CloseAd() {
    if (!curADListener_) return;
    // A video that is still loading must not start any more.
    if (std::exchange(curADListener_->isTrigger, false) && !curADListener_->isLoaded)
        ShowLoading(false);
    tencentADClass_.Call("CloseAd");
}

void TencentAPPAdPlatform::OnAdClose(AdType, std::function<void(bool)> onClose) {
    // Without a current video no event can come, so the caller hears at once that there is no
    // reward.
    if (curADListener_)
        curADListener_->RegistCloseAction(std::move(onClose));
    else
        onClose(false);
}

// The listener lives until the end of the frame, because it may be calling this function.
void TencentAPPAdPlatform::OffAdClose(AdType) {
    engine::KeepForThisFrame(std::exchange(curADListener_, nullptr));
}

void TencentAPPAdPlatform::OnLoaded(AdType typ, const std::shared_ptr<TencentADListener>& listener,
                                    bool isLoaded) {
    // The check of isLoaded keeps a repeated success event from showing the video twice.
    if (isLoaded && !listener->isLoaded) {
        listener->isLoaded = true;
        if (listener->isTrigger) tencentADClass_.Call("ShowAd", adIdMap_[typ].adId);
    }
    // The video was only loaded in advance and keeps waiting in adMap_.
    if (!listener->isTrigger) return;
    ShowLoading(false);
    // ShowAd has already removed the entry of this type, so this loads the successor, also after a
    // failure.
    CreateRewardedVideoAd(typ);
    if (!isLoaded) UITips::Show("获取广告失败");
}

void TencentAPPAdPlatform::ShowLoading(bool isShown) {
    if (App::Instance->networkSystem) App::Instance->networkSystem->needCircleMask = isShown;
    isShown ? UINetReqMask::Open() : UINetReqMask::Close();
}

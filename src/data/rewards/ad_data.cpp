/*
 * Runs a rewarded advertisement from the tap to the callback and keeps the daily count that limits
 * it. WatchAd checks the limit and starts a coroutine, which finds the slot, gets a token from the
 * server and only then shows the video. The context of the current video is kept in a member until
 * the platform reports its end; OnAdClosed then passes the token to the success callback or calls
 * the failure callback. The count itself comes from the server and is not raised here.
 */
#include "data/rewards/ad_data.h"

#include "config/tables/normal_const_parameter.h"
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "core/utils/time_util.h"
#include "data/player_datas.h"
#include "data/rewards/ads/tencent_app_ad_platform.h"
#include "engine/tasks/log.h"
#include "gameserver/external.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/messages.h"

using engine::Log;

bool AdHelper::IsReachAdTimes() {
    // The count only matters until the reset time. With a limit of 5 and adTimes = 5, the result
    // is true before that time and false after it, even if no notification has arrived yet. A
    // missing configuration row means no limit.
    const AdData& ads = *Datas().adData;
    const Configs::NormalConstParameter* limits = NormalConstParameterManager::Get(1);
    return limits && ads.nextResetTime >= TimeUtil::Stamp_NowDateTime() &&
           ads.adTimes >= limits->AdsLimit;
}

AdData::AdData() : AdData(std::make_shared<TencentAPPAdPlatform>()) {}

// The parameter is moved into adPlatform_, so the service must be built from the member, which is
// declared first and therefore initialized first.
AdData::AdData(std::shared_ptr<IAdPlatform> platform)
    : adPlatform_(std::move(platform)), adService_(adPlatform_) {
    Log::Info("Ads", "[广告SDK]初始化完成！");
}

void AdData::OnLogin() {
    ListenToServer(&AdData::OnNotifyADData);
}

void AdData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    if (snapshot.has_addata()) UpdateAdTimes(snapshot.addata().n(), snapshot.addata().reset_at());
}

// The server sends this notification when the player has watched an advertisement, and when a new
// day begins. Only a new day changes the time of the next reset.
void AdData::OnNotifyADData(const External::NotifyADData& push) {
    if (!push.has_ad_data()) return;
    // Compared before UpdateAdTimes overwrites the old reset time, which is also the time passed
    // to CatchUpWithServer.
    const bool isNewDay = push.ad_data().reset_at() != nextResetTime;
    // The client's clock may still show the old day. Open pages would then not change.
    if (isNewDay) Datas().CatchUpWithServer(nextResetTime);
    UpdateAdTimes(push.ad_data().n(), push.ad_data().reset_at());
    // Raised last, so that listeners read the new count.
    if (isNewDay) Dispatch(EventsDef::ON_NEW_DAY);
}

void AdData::UpdateAdTimes(int times, std::int64_t resetTime) {
    adTimes = times;
    nextResetTime = resetTime;
}

void AdData::WatchAd(AdType typ, Success success, Fail fail) {
    if (AdHelper::IsReachAdTimes()) return UITips::Show("已达今日观看广告次数上限");
    // The player has tapped twice: the advertisement for the first tap is about to start.
    if (Server().IsInOnceEvent(External::GetAdTokenRsp::IDENTITY)) return;
    // The slot and the token start empty; Watch fills them in.
    engine::Detach(Watch({typ, {}, std::move(success), std::move(fail), {}}), "AdData", GetLife());
}

engine::Task<> AdData::Watch(AdWatchContext context) {
    const auto fail = [&context](const char* text) {
        UITips::Show(text);
        if (context.fail) context.fail();
    };
    const std::optional<AdInfo> slot = adPlatform_->GetAdInfo(context.typ);
    if (!slot) {
        Log::Error("Ads", "[广告]没有对应的广告位ID");
        co_return fail("获取广告失败");
    }
    context.slot = *slot;
    AdService::ReportAdClickEvent(slot->desc, AdService::Requested);
    lastOpenADTime_ = Datas().GetServerTime();
    // The token is requested before the video is shown, so a player who cannot get one does not
    // watch in vain. No value means that the request failed, an empty one that the server refused.
    const std::optional<std::string> token = co_await AdService::GetAdToken();
    if (!token) co_return fail("获取广告失败");
    if (token->empty()) co_return fail("已达今日观看广告次数上限");
    context.token = *token;
    if (!adPlatform_->ShowAd(context.typ)) co_return fail("获取广告失败");
    // Must be stored before the listener is set, because the platform may call the listener at
    // once if the video has already ended.
    currentWatchContext_ = context;
    adPlatform_->OnAdClose(context.typ, [self = engine::Ref(this)](bool isEnded) {
        if (self) self->OnAdClosed(isEnded);
    });
    adService_.TrackAdShowEvent("reward", slot->adId);
}

void AdData::OnAdClosed(bool isEnded) {
    const std::int64_t start = std::exchange(lastOpenADTime_, 0);
    const std::int64_t watchTime = start >= 1 ? Datas().GetServerTime() - start : 0;
    // Moved out, and the platform's listener removed, before the callbacks run, because a callback
    // may start another advertisement.
    const AdWatchContext watched = std::move(currentWatchContext_);
    adPlatform_->OffAdClose(watched.typ);
    AdService::ReportAdClickEvent(watched.slot.desc, isEnded ? AdService::Seen : AdService::Closed,
                                  watchTime);
    if (isEnded) {
        Log::Info("Ads", "{}广告播放完成，可以下发奖励", watched.slot.desc);
        if (watched.success) watched.success(watched.token);
    } else if (watched.fail) {
        watched.fail();
    }
}

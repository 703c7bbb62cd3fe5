#include "data/rewards/ad_data.h"

#include "config/tables/normal_const_parameter.h"
#include "core/analytics_reports.h"
#include "core/utils/time_util.h"
#include "data/player_test.h"
#include "data/rewards/ads/tencent_app_ad_platform.h"
#include "gameserver/external.pb.h"
#include "net/network_system.h"

namespace {

// Replaces the advertising library. The test calls its listeners to end an advertisement.
struct Library {
    void InitSDK(const std::string& app) { calls += "init:" + app + " "; }
    void Load(const std::string& id, const engine::NativeObject& listener) {
        calls += "load:" + id + " ";
        listeners.push_back(listener);
    }
    void ShowAd(const std::string& id) { calls += "show:" + id + " "; }
    void CloseAd() { calls += "close "; }
    BOOST_DESCRIBE_CLASS(Library, (), (InitSDK, Load, ShowAd, CloseAd), (), ())

    static inline std::string calls;
    static inline std::vector<engine::NativeObject> listeners;
};

class AdDataTest : public PlayerTest, AnalyticsReports {
  protected:
    AdDataTest() {
        Library::calls.clear();
        AnalyticsReports::Use(this);
        // In seconds. In this test, the server time changes only when UpdateServerTime() is called.
        player.UpdateServerTime(1000);
        app.networkSystem = std::make_shared<NetworkSystem>(300, 300, 3);
        player.adData = std::make_shared<AdData>();
    }
    ~AdDataTest() override {
        AnalyticsReports::Use(nullptr);
        Library::listeners.clear();
    }
    void Watch() {
        player.adData->WatchAd(
            AdType::Repeated, [this](const std::string& token) { log += "paid:" + token + " "; },
            [this] { log += "failed "; });
    }
    void Token(const std::string& token) {
        External::GetAdTokenRsp response;
        response.set_token(token);
        Receive(response);
        Run(0.1);
    }
    // Returns whether a sign tells the player that the advertisement is loading.
    bool IsLoadingShown() const { return app.networkSystem->needCircleMask; }
    static std::string Calls() { return std::exchange(Library::calls, {}); }
    // Calls a function of an advertisement's listener, as the library does. The game handles the
    // call in the next frame.
    template <class... Args>
    void CallListener(std::size_t ad, const char* what, const Args&... args) {
        Library::listeners.at(ad).Call(what, args...);
        Run(0.05);
    }

    void ReportTovikEvent(std::string_view event, const ReportProperties& properties) override {
        log += fmt::format("{}:{} ", event, std::get<std::int64_t>(properties[0].second));
        if (properties.size() == 3)
            log += fmt::format("{}s ", std::get<std::int64_t>(properties[2].second));
    }

    const engine::NativeClass<Library> library{TencentAPPAdPlatform::Bridge};
};

TEST_F(AdDataTest, CompletelyWatchedAdvertisementGivesTheReward) {
    player.adData->CreateAd(AdType::Repeated);
    player.adData->CreateAd(AdType::Repeated);
    EXPECT_EQ(Calls(), "init:ad-app load:ad-repeated ");
    CallListener(0, "onSuccess");
    Watch();
    Token("t1");
    EXPECT_EQ(Calls(), "show:ad-repeated load:ad-repeated ");
    player.UpdateServerTime(1030);
    CallListener(0, "onClose", true);
    EXPECT_EQ(TakeLog(), "ads_click:2 ads_click:1 30s paid:t1 ");

    // Two taps on the button must show only one advertisement, as soon as it is loaded. The player
    // closes it early, which gives no reward.
    Watch();
    Watch();
    Token("t2");
    EXPECT_EQ(Calls(), "");
    EXPECT_TRUE(IsLoadingShown());
    CallListener(1, "onSuccess");
    EXPECT_FALSE(IsLoadingShown());
    EXPECT_EQ(Calls(), "show:ad-repeated load:ad-repeated ");
    CallListener(1, "onClose", false);
    EXPECT_EQ(TakeLog(), "ads_click:2 ads_click:0 failed ");
}

// The game closes advertisements when the player must log in again.
TEST_F(AdDataTest, AClosedAdvertisementDoesNotStartWhenItIsLoaded) {
    player.adData->CreateAd(AdType::Repeated);
    Watch();
    Token("t");
    EXPECT_TRUE(IsLoadingShown());
    player.adData->CloseAd();
    EXPECT_FALSE(IsLoadingShown());
    Calls();
    CallListener(0, "onSuccess");
    EXPECT_EQ(Calls(), "");
}

TEST_F(AdDataTest, InformsThePlayerOfEveryFailure) {
    Watch();
    Token("");
    EXPECT_EQ(TakeLog(), "ads_click:2 已达今日观看广告次数上限 failed ");
    Watch();
    Token("t");  // fails, because no advertisement is loaded yet
    EXPECT_EQ(TakeLog(), "ads_click:2 获取广告失败 failed ");
    Watch();
    Token("t");
    CallListener(0, "onFailed", "no network");
    EXPECT_EQ(TakeLog(), "ads_click:2 获取广告失败 ads_click:0 failed ");
    Watch();
    Run(11);  // the server does not answer in time
    EXPECT_EQ(TakeLog(), "ads_click:2 获取广告失败 failed ");

    LoadRows<NormalConstParameterManager>("1" + std::string(27, ',') + "5\n");
    player.adData->UpdateAdTimes(99, TimeUtil::Stamp_NowDateTime() + 60);
    Watch();
    EXPECT_EQ(TakeLog(), "已达今日观看广告次数上限 ");
    player.adData->UpdateAdTimes(99, TimeUtil::Stamp_NowDateTime() - 60);
    EXPECT_FALSE(AdHelper::IsReachAdTimes());
}

// Pages that are open at midnight would otherwise still show the old day.
TEST_F(AdDataTest, ANewDaySetsOnlyASlightlyLateClockToMidnight) {
    constexpr std::int64_t Midnight = 86400;
    player.adData->OnLogin();
    External::NotifyADData push;
    push.mutable_ad_data()->set_reset_at(2 * Midnight);
    // In the last case, the device has slept until an hour after midnight.
    for (const auto& [before, after] :
         {std::pair(Midnight - 1, Midnight), {3600, 3600}, {Midnight + 3600, Midnight + 3600}}) {
        player.adData->UpdateAdTimes(0, Midnight);
        player.UpdateServerTime(before);
        Receive(push);
        EXPECT_EQ(player.GetServerTime(), after);
    }
}

}  // namespace

/*
 * Checks the daily sign-in state behind the lobby button and the claiming of platform rewards.
 * Sign() pushes a state as the server would, and the tests then read the button's text, picture
 * and red point from ActivityData. The reward tests send a request, deliver its response by hand,
 * and look at the flags in the user data and the recorded events.
 */
#include "data/rewards/activity_data.h"

#include "config/tables/seven_sign_conf.h"
#include "core/events/reward_events.h"
#include "data/player_test.h"
#include "gameserver/activity.pb.h"

namespace {

class ActivityDataTest : public PlayerTest {
  protected:
    // Bit n - 1 of receive marks day n as claimed, so 0b11 means days 1 and 2.
    void Sign(int total, int receive) {
        Activity::NotifySignData push;
        push.mutable_data()->set_total(total);
        push.mutable_data()->set_receive(receive);
        Receive(push);
    }
    ActivityData& activity = *player.activityData;
};

TEST_F(ActivityDataTest, LobbyButtonShowsTheNextLargeReward) {
    LoadRows<SevenSignConfManager>("1,1,false,0,0\n2,2,true,0,0\n7,7,true,0,0\n");
    activity.OnLogin();
    EXPECT_EQ(activity.GetBtnName(), "");
    EXPECT_FALSE(activity.GetRedPoint());
    struct Case {
        int total, receive;
        std::string name, picture;
        bool isDue;
    };
    // The button shows the first unclaimed row flagged true, here day 2 or 7, and stays on day 7
    // when both are claimed. The waiting time is that day minus total: 7 - 3 = 4. Whether a reward
    // is due depends on the bit of day total, so a missed earlier day does not count.
    for (const auto& [total, receive, name, picture, isDue] :
         {Case{3, 0b11, "签到", "icon_day7_1", true},
          {3, 0b111, "4天后可领取", "icon_day7_1", false},
          {3, 0b110, "签到", "icon_day7_1", false},  // the first day was missed
          {3, 0b1, "可领取", "icon_day2", true},
          {2, 0b1, "可领取", "icon_day2", true},
          {7, 0b111111, "可领取", "icon_day7_1", true},
          {7, 127, "签到", "icon_day7_1", false},
          {0, 0, "2天后可领取", "icon_day2", false}}) {
        player.userData->sexType = 1;
        Sign(total, receive);
        EXPECT_EQ(activity.GetBtnName(), name) << total;
        EXPECT_THAT(activity.GetBtnSpritePath(), testing::EndsWith("/" + picture + ".png"));
        EXPECT_EQ(activity.GetRedPoint(), isDue) << total;
        EXPECT_EQ(activity.toOpenSign, isDue) << total;
    }
    player.userData->sexType = 0;
    Sign(7, 127);
    EXPECT_FALSE(activity.IsBtnActive());
    EXPECT_THAT(activity.GetBtnSpritePath(), testing::EndsWith("/icon_day7.png"));
}

TEST_F(ActivityDataTest, ResponseWithoutDataChangesNothing) {
    activity.OnLogin();
    RecordEvent("signed", EventsDef::ON_SIGN_IN_STATE_UPDATE);
    Sign(3, 1);
    activity.Sign([&] { log += "done "; });
    // An absent data message reads as zeros in protobuf, so copying it unchecked would reset the
    // total to 0. The callback still runs, before the event.
    Receive(Activity::SignRsp());
    EXPECT_EQ(TakeLog(), "signed done signed ");
    EXPECT_EQ(activity.data->total, 3);
}

TEST_F(ActivityDataTest, ClaimsPlatformRewards) {
    RecordEvent("tiktok", EventsDef::ON_GET_TIKTOK_REWARD);
    RecordEvent("desktop", EventsDef::ON_GET_BILIBILI_DESKTOP_REWARD);
    activity.GetTiktokReward();
    Activity::TiktokRewardRsp tiktok;
    tiktok.set_isgettiktokreward(true);
    Receive(tiktok);
    activity.GetBilibiliDesktopReward();
    EXPECT_THAT(lastRequest->ToString(), testing::HasSubstr("REWARD_DESKTOP"));
    Activity::BilibiliRewardRsp desktop;
    // This field must set only the desktop flag; the entry reward has its own.
    desktop.set_isgetbilibilireward1(true);
    Receive(desktop);
    Run(0.1);
    EXPECT_EQ(TakeLog(), "tiktok desktop ");
    EXPECT_TRUE(player.userData->isGetTiktokReward);
    EXPECT_TRUE(player.userData->isGetBilibiliDesktopReward);
    EXPECT_FALSE(player.userData->isGetBilibiliEntryReward);
}

}  // namespace

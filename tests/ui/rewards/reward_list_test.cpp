#include "core/events/reward_events.h"
#include "core/events/tell.h"
#include "support/lobby_test.h"
#include "ui/panels/rewards.h"

namespace {

using Rewards = std::vector<RewardItem>;

class RewardListTest : public LobbyTest {
  protected:
    RewardListTest() {
        EventDispatcher& events = Events();
        events.Register(EventsDef::ON_REWARD_LIST_CLOSE, this, &RewardListTest::OnSeen);
        events.Register(EventsDef::ON_REWARD_ANIMATION_CLOSE, this, &RewardListTest::OnHome);
    }
    void OnSeen() { heard += "seen "; }
    void OnHome() { heard += "home "; }
    std::string Heard() { return std::exchange(heard, {}); }
};

TEST_F(RewardListTest, RewardsFlyHomeOnceTheyWereSeen) {
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5},
                                        {.rewardId = 10004, .rewardCount = 5},
                                        {.rewardId = 10002, .rewardCount = 0}},
                                "恭喜获得");
    Run(1);
    EXPECT_EQ(Text<UIRewardList>("titleText"), "恭喜获得");
    EXPECT_EQ(Node<UIRewardList>("ScoreView").GetAllInChildren<engine::Button>().size(), 2u);
    Tap<UIRewardList>("CloseBtn");
    EXPECT_EQ(Heard(), "seen ");
    EXPECT_TRUE(UIRewardAnimate::IsOpen());
    Run(3);
    EXPECT_EQ(Heard(), "home ");
    EXPECT_FALSE(UIRewardAnimate::IsOpen());
}

TEST_F(RewardListTest, MoreMayComeWhileOthersStillFly) {
    const auto getMoney = [] {
        UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5}}, "恭喜获得");
        Run(0.7);
        Tap<UIRewardList>("CloseBtn");
    };
    getMoney();
    getMoney();
    Run(1);  // the first ones are home
    EXPECT_EQ(Heard(), "seen seen ");
    Run(1.5);
    EXPECT_EQ(Heard(), "home ");
}

TEST_F(RewardListTest, ATitleTakesNothingFromTheListBelowIt) {
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5}}, "恭喜获得");
    Run(0.5);
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 63002, .rewardCount = 1}}, "恭喜获得");
    Run(0.5);
    Tap<UIRewardTitleList>("CloseBtn");
    Tap<UIRewardList>("CloseBtn");
    int flying = 0;
    for (const auto& icon : Node<UIRewardAnimate>("Content").Children())
        flying += icon->ActiveSelf();
    EXPECT_EQ(flying, 20);
}

TEST_F(RewardListTest, TheBandHasRoomForTenBags) {
    Rewards rewards;
    for (int id = 60001; id <= 60010; ++id) rewards.push_back({.rewardId = id, .rewardCount = 1});
    UIRewardList::ShowPrizeList(rewards, "恭喜获得");
    Run(1);
    const engine::SceneObject& room = Node<UIRewardList>("ScoreView");
    for (const auto& cell : room.Children())
        EXPECT_TRUE(!cell->ActiveSelf() ||
                    room.Get<engine::Rectangle>()->Contains(
                        cell->Get<engine::Rectangle>()->ScreenRect().Center()));
}

TEST_F(RewardListTest, NobodyWaitsForWhatDoesNotCome) {
    UIRewardList::ShowPrizeList(Rewards(), "恭喜获得");
    EXPECT_EQ(Heard(), "seen home ");
    EXPECT_FALSE(UIRewardList::IsOpen());
    UIRewardAnimate::Open([] { UIRewardAnimate::TrophyFly(0); });
    Run(0.5);
    EXPECT_EQ(Heard(), "home ");
    EXPECT_FALSE(UIRewardAnimate::IsOpen());
}

TEST_F(RewardListTest, ATitleHasACardOfItsOwn) {
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 63002, .rewardCount = 1}}, "恭喜获得");
    Run(0.5);
    EXPECT_FALSE(UIRewardList::IsOpen());
    Tap<UIRewardTitleList>("CloseBtn");
    EXPECT_EQ(Heard(), "seen home ");
}

}  // namespace

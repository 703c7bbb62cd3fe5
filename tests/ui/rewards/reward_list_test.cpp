#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "support/lobby_test.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

namespace {

using Rewards = std::vector<RewardItem>;

class RewardListTest : public LobbyTest {
  protected:
    RewardListTest() {
        EventDispatcher& events = Events();
        events.Register(EventsDef::ON_REWARD_LIST_CLOSE, this, &RewardListTest::OnListClosed);
        events.Register(EventsDef::ON_REWARD_ANIMATION_CLOSE, this,
                        &RewardListTest::OnAnimationClosed);
    }
    void OnListClosed() { callLog += "seen "; }
    void OnAnimationClosed() { callLog += "home "; }
    std::string TakeCallLog() { return std::exchange(callLog, {}); }
};

TEST_F(RewardListTest, RewardsFlyToTheLobbyWhenTheListCloses) {
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5},
                                        {.rewardId = 10004, .rewardCount = 5},
                                        {.rewardId = 10002, .rewardCount = 0}},
                                "恭喜获得");
    Run(1);
    EXPECT_EQ(Text<UIRewardList>("titleText"), "恭喜获得");
    EXPECT_EQ(Node<UIRewardList>("ScoreView").GetAllInChildren<engine::Button>().size(), 2u);
    Tap<UIRewardList>("CloseBtn");
    EXPECT_EQ(TakeCallLog(), "seen ");
    EXPECT_TRUE(UIRewardAnimate::IsOpen());
    Run(3);
    EXPECT_EQ(TakeCallLog(), "home ");
    EXPECT_FALSE(UIRewardAnimate::IsOpen());
}

TEST_F(RewardListTest, NoCoinsFlyToAHiddenCounter) {
    UIBottomMenu::IsTopInfoHidden.Use([] { return true; });
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5}}, "恭喜获得");
    Run(1);
    Tap<UIRewardList>("CloseBtn");
    EXPECT_FALSE(UIRewardAnimate::IsOpen());
    EXPECT_EQ(TakeCallLog(), "seen home ");
}

TEST_F(RewardListTest, OpensTheNextListWhileRewardsStillFly) {
    const auto showAndCloseCoins = [] {
        UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5}}, "恭喜获得");
        Run(0.7);
        Tap<UIRewardList>("CloseBtn");
        Run(0.3);
        EXPECT_TRUE(UIRewardAnimate::IsOpen());
    };
    showAndCloseCoins();
    engine::Input::Tap({1, 1});
    showAndCloseCoins();
    EXPECT_EQ(TakeCallLog(), "seen home seen ");
    Run(2);
    EXPECT_EQ(TakeCallLog(), "home ");
}

TEST_F(RewardListTest, ShowsTwoListsAndATitleOneAfterAnother) {
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5}}, "通关");
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 63002, .rewardCount = 1}}, "称号");
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10004, .rewardCount = 5}}, "升级");
    for (const char* const caption : {"通关", "升级"}) {
        Run(2.5);  // waits until the previous rewards have moved to their counters
        EXPECT_EQ(Text<UIRewardList>("titleText"), caption);
        EXPECT_FALSE(UIRewardTitleList::IsOpen());
        Tap<UIRewardList>("CloseBtn");
    }
    Run(2.5);
    EXPECT_TRUE(UIRewardTitleList::IsOpen());
    EXPECT_FALSE(UIRewardList::IsOpen());
}

TEST_F(RewardListTest, ShowsTenRewardsInsideThePanel) {
    Rewards rewards;
    for (int id = 60001; id <= 60010; ++id) rewards.push_back({.rewardId = id, .rewardCount = 1});
    UIRewardList::ShowPrizeList(rewards, "恭喜获得");
    Run(1);
    const engine::SceneObject& list = Node<UIRewardList>("ScoreView");
    for (const auto& cell : list.Children())
        EXPECT_TRUE(!cell->ActiveSelf() ||
                    list.Get<engine::Rectangle>()->Contains(
                        cell->Get<engine::Rectangle>()->ScreenRect().Center()));
}

TEST_F(RewardListTest, SendsItsEventsAtOnceWithoutRewards) {
    UIRewardList::ShowPrizeList(Rewards(), "恭喜获得");
    EXPECT_EQ(TakeCallLog(), "seen home ");
    EXPECT_FALSE(UIRewardList::IsOpen());
    UIRewardAnimate::Open([] { UIRewardAnimate::TrophyFly(0); });
    Run(0.5);
    EXPECT_EQ(TakeCallLog(), "home ");
    EXPECT_FALSE(UIRewardAnimate::IsOpen());
}

TEST_F(RewardListTest, ShowsATitleOnItsOwnPanel) {
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 63002, .rewardCount = 1}}, "恭喜获得");
    Run(0.5);
    EXPECT_FALSE(UIRewardList::IsOpen());
    Tap<UIRewardTitleList>("CloseBtn");
    EXPECT_EQ(TakeCallLog(), "seen home ");
}

}  // namespace

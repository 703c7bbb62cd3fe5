/*
 * Checks how rewards are presented: a list appears, the player closes it, and the rewards fly to
 * their counters. The fixture writes "seen " when a list closes and "home " when the flight is
 * over, so the log shows the order of both events. Code that waits for these events depends on
 * getting them even if there is nothing to show or to animate, and several tests cover such cases.
 * Lists requested together wait for one another, and titles have a panel of their own.
 */
#include "config/tables/item_conf.h"
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "engine/draw/screen.h"
#include "support/lobby_test.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

namespace {

using Rewards = std::vector<RewardItem>;

// Registers for both events before a test shows anything, so even events sent during ShowPrizeList
// reach the log.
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
    // Returns the log and empties it in one step, so each check covers just the events since the
    // one before.
    std::string TakeCallLog() { return std::exchange(callLog, {}); }
};

TEST_F(RewardListTest, RewardsFlyToTheLobbyWhenTheListCloses) {
    // The third reward has a count of 0 and must get no cell, which is why two names are expected
    // below.
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5},
                                        {.rewardId = 10004, .rewardCount = 5},
                                        {.rewardId = 10002, .rewardCount = 0}},
                                "恭喜获得");
    Run(1);
    EXPECT_EQ(Text<UIRewardList>("titleText"), "恭喜获得");
    std::string names;
    for (const auto* cell : Node<UIRewardList>("ScoreView").GetAllInChildren<engine::Button>())
        names += cell->Object().Find("itemName")->Get<engine::Text>()->text + " ";
    EXPECT_EQ(names, "金币 经验 ");
    Tap<UIRewardList>("CloseBtn");
    EXPECT_EQ(TakeCallLog(), "seen ");
    EXPECT_TRUE(UIRewardAnimate::IsOpen());
    Run(3);
    EXPECT_EQ(TakeCallLog(), "home ");
    EXPECT_FALSE(UIRewardAnimate::IsOpen());
}

TEST_F(RewardListTest, NoCoinsFlyToAHiddenCounter) {
    // Pretends that the bar with the counters is hidden. Without a target there is no flight, so
    // both events come as soon as the list closes.
    UIBottomMenu::IsTopInfoHidden.Use([] { return true; });
    UIRewardList::ShowPrizeList(Rewards{{.rewardId = 10001, .rewardCount = 5}}, "恭喜获得");
    Run(1);
    Tap<UIRewardList>("CloseBtn");
    EXPECT_FALSE(UIRewardAnimate::IsOpen());
    EXPECT_EQ(TakeCallLog(), "seen home ");
}

TEST_F(RewardListTest, OpensTheNextListWhileRewardsStillFly) {
    // Stops 0.3 seconds after closing the list, while the coins are still on their way. The next
    // call thus meets an unfinished flight.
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
    // The first "home " must come before the second "seen ": the first flight is completed early
    // instead of being lost. The second one ends during the next run.
    EXPECT_EQ(TakeCallLog(), "seen home seen ");
    Run(2);
    EXPECT_EQ(TakeCallLog(), "home ");
}

TEST_F(RewardListTest, ShowsTwoListsAndATitleOneAfterAnother) {
    // The title is requested second but appears last: both ordinary lists come first, and its
    // panel stays closed until they are done.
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

TEST_F(RewardListTest, ShowsAnyNumberOfRewardsInsideThePanelAndTheScreen) {
    std::vector<const Configs::ItemConf*> items;  // the longest names first
    ItemConfManager::ForEach([&](const Configs::ItemConf* item) { items.push_back(item); });
    // Sorts by the length of the name, longest first, to test the worst case for the layout. Names
    // of equal length keep the order of the table, so the choice does not vary between runs.
    std::ranges::stable_sort(items, std::greater(),
                             [](const auto* item) { return item->Name.size(); });
    // The list for 60 leaves out the names, while up to 25 rewards keep them. The table needs at
    // least 60 items, or at() throws.
    for (const std::size_t count : {3u, 10u, 25u, 60u}) {
        Rewards rewards;
        for (std::size_t i = 0; i < count; ++i)
            rewards.push_back({.rewardId = items.at(i)->Id, .rewardCount = 1});
        UIRewardList::ShowPrizeList(rewards, "恭喜获得");
        Run(6);  // until the last reward has its size
        const auto rect = [](const char* node) {
            return Node<UIRewardList>(node).Get<engine::Rectangle>()->ScreenRect();
        };
        const engine::Vector2 screen = engine::Screen::Size();
        // The vertical axis points up: y is the lower edge of the title and Top() the upper one,
        // and both must lie on the screen.
        EXPECT_GT(rect("titleText").y, 0) << count;
        EXPECT_LT(rect("titleText").Top(), screen.y) << count;
        std::size_t shown = 0;
        for (const auto& cell : Node<UIRewardList>("ScoreView").Children()) {
            // Inactive cells are not counted, so cells left from another list cannot distort the
            // number.
            if (!cell->ActiveSelf()) continue;
            ++shown;
            const engine::Rect place = cell->Get<engine::Rectangle>()->ScreenRect();
            EXPECT_TRUE(rect("ScoreView").Contains(place.Center())) << count;
            const engine::SceneObject& name = *cell->Find("itemName");
            // Hidden names need not fit. A visible one must, even though the longest names are
            // used.
            EXPECT_EQ(name.ActiveSelf(), count < 60) << count;
            EXPECT_TRUE(!name.ActiveSelf() || name.Get<engine::Text>()->Fits()) << count;
        }
        EXPECT_EQ(shown, count);
        Tap<UIRewardList>("CloseBtn");
        Run(3);
    }
}

TEST_F(RewardListTest, SendsItsEventsAtOnceWithoutRewards) {
    UIRewardList::ShowPrizeList(Rewards(), "恭喜获得");
    EXPECT_EQ(TakeCallLog(), "seen home ");
    EXPECT_FALSE(UIRewardList::IsOpen());
    // A flight of zero trophies has nothing to move. It must still report its end, and without a
    // list there is no "seen ".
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
    // A title has no counter to fly to, so closing its panel sends both events at once.
    EXPECT_EQ(TakeCallLog(), "seen home ");
}

}  // namespace

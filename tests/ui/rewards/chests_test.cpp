/*
 * Tests the path from the chest panel through the unboxing panel and back, and from there to the
 * equipment page. The test server keeps its own record of the player beside the client's data, so
 * tests that change chests or points directly change both. OpenPanel discards the requests made
 * while opening, and later checks therefore see just what the test itself causes. Other tests
 * interrupt the path with a refusal or with content that does not arrive, and check that the
 * unboxing panel does not stay open.
 */
#include "core/events/equip_events.h"
#include "data/growth/equips_data.h"
#include "data/rewards/chest_data.h"
#include "engine/ui/button.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

namespace {

class ChestsTest : public LobbyTest {
  protected:
    // Opens the panel. A new player has two simple chests, and this adds `more` of them.
    void OpenPanel(int more) {
        // With zero, the counts stay as the test has set them, even if the player has no chest at
        // all.
        if (more > 0) GiveItem(60001, more);
        UIChest::Open();
        Run(0.5);
        TakeRequests();
    }
    static bool IsShown(engine::SceneObject& node) { return node.ActiveInHierarchy(); }
};

// The player has 2 + 10 = 12 chests. The first opening takes ten, so the button for another
// opening offers the remaining two, and after that both the button and the chests are gone.
TEST_F(ChestsTest, OpensTenChestsThenTheRest) {
    OpenPanel(10);
    EXPECT_EQ(Text<UIChest>("curChestCountText"), "x12");
    EXPECT_EQ(Text<UIChest>("openChestText"), "打开10个礼盒");
    Tap<UIChest>("openChestBtn");
    EXPECT_EQ(Text<UIUnboxing>("chestCountText"), "x10");
    Run(0.6);
    EXPECT_EQ(TakeRequests(), "OpenBoxReq ");
    Tap<UIUnboxing>("getItemCloseBtn");
    EXPECT_TRUE(UIUnboxing::IsOpen()) << "not before all items are shown";
    Tap<UIUnboxing>("getItemSkipBtn");
    Run(1);
    EXPECT_EQ(Text<UIUnboxing>("reopenText"), "再开2个");
    Tap<UIUnboxing>("reopenBtn");
    Run(3);
    EXPECT_EQ(TakeRequests(), "OpenBoxReq ");
    EXPECT_FALSE(IsShown(Node<UIUnboxing>("reopenBtn")));
    EXPECT_EQ(Text<UIChest>("curChestCountText"), "x0");
    EXPECT_TRUE(IsShown(Node<UIChest>("nodeNoBox")));
}

TEST_F(ChestsTest, SelectsAChestThatThePlayerHas) {
    constexpr int Simple = 60001, Rare = 60003, Epic = 60004;
    const auto shown = [] {
        return Text<UIChest>("nameText") + " " + Text<UIChest>("curChestCountText");
    };
    // Removes the simple chests from the server's record and then from the client's, so that the
    // two agree before the panel chooses a chest.
    ASSERT_TRUE(server->Player().Pay({{Simple, server->Player().CountOf(Simple)}}));
    SetItemCount(Simple, 0);
    OpenPanel(0);
    EXPECT_EQ(shown(), "普通礼盒 x0") << "the player has none";
    UIChest::Close();
    GiveItem(Rare, 1);
    GiveItem(Epic, 2);
    OpenPanel(0);
    EXPECT_EQ(shown(), "稀有礼盒 x1");
    Tap<UIChest>("openChestBtn");
    Run(5);
    UIUnboxing::Close();
    Run(0.5);
    EXPECT_EQ(shown(), "史诗礼盒 x2") << "after the last rare chest";
    Tap<UIChest>("openChestBtn");
    Run(5);
    UIUnboxing::Close();
    Run(0.5);
    EXPECT_EQ(shown(), "史诗礼盒 x0") << "after the very last chest, the selection stays";
}

TEST_F(ChestsTest, ClosesIfTheServerRefuses) {
    OpenPanel(10);
    SimulateFaults("code 102 for OpenBoxReq");
    Tap<UIChest>("openChestBtn");
    Run(1.5);
    EXPECT_FALSE(UIUnboxing::IsOpen());
    SimulateFaults("");
    Tap<UIChest>("openChestBtn");
    Run(5);
    SimulateFaults("code 102 for OpenBoxReq");
    // Taps the position directly, and the next line taps again with no Run between them in this
    // test. The refusal thus meets a panel that has been asked twice.
    engine::Input::Tap(
        Node<UIUnboxing>("reopenBtn").Get<engine::Rectangle>()->ScreenRect().Center());
    Tap<UIUnboxing>("reopenBtn");  // a second tap before the response
    Run(1);
    Tap<UIUnboxing>("getItemCloseBtn");
    // Passes if the panel has closed or if just its list of items is hidden. What must not remain
    // is an open panel that still shows items.
    EXPECT_FALSE(IsShown(Node<UIUnboxing>("getItemPanel")) && UIUnboxing::IsOpen());
}

// The server sends the content of a chest separately from the response. If the connection breaks
// between them, the content is lost.
TEST_F(ChestsTest, ClosesIfTheContentNeverArrives) {
    OpenPanel(12);
    // Without this listener the client still gets the response to its request but not the
    // notification with the rewards. The panel is still waiting after 1.5 seconds and must have
    // given up after 5.5.
    ServerProvider::Current().Server()->RemoveEventListener(Player::NotifyReward::IDENTITY);
    Tap<UIChest>("openChestBtn");
    Run(1.5);
    EXPECT_TRUE(UIUnboxing::IsOpen());
    Run(4);
    EXPECT_FALSE(UIUnboxing::IsOpen());
}

// The equipment page marks only equipment that is at least as good as the worn one.
TEST_F(ChestsTest, LeadsToTheListedEquipment) {
    constexpr int Other = 30002, OtherFragment = 34001, Worn = 30003, WornFragment = 34002,
                  BetterShoes = 31002, ShoeFragment = 34005, Strings = 20006, Soles = 20007;
    // The worn racket is entered on the server and in the client, since the choice of the page
    // depends on what is worn.
    server->Player().Snapshot().add_equips()->set_id(Worn);
    player.equipsData->WearEquipReq(Worn);
    Run(0.1);
    for (const int id : {Other, Worn, BetterShoes})
        player.equipsData->RefreshEquipMap({.id = id, .lv = 1});
    // Coins and soles are plentiful, so the number of strings is what makes the cases differ in
    // what the player can afford.
    SetItemCount(ItemConfManager::coinID, 10'000);
    SetItemCount(Soles, 100);
    std::pair<Configs::EquipPart, int> selected;
    // Replaces the call that leads to the equipment page and keeps its arguments, so the test can
    // compare the target without opening that page.
    UIBottomMenu::OnClickPrepareTab.Use(
        [&](Configs::EquipPart part, int id) { selected = {part, id}; });
    using enum Configs::EquipPart;
    // The first case leads to a racket that is not worn. In the second, the worn racket wins
    // although its fragment is listed last. In the third there are no strings, so the shoes are
    // chosen although the racket's fragment comes first.
    const struct {
        std::vector<int> fragments;
        int strings;
        std::pair<Configs::EquipPart, int> expected;
    } cases[] = {{{OtherFragment}, 100, {Racket, Other}},
                 {{ShoeFragment, OtherFragment, WornFragment}, 100, {Racket, Worn}},
                 {{OtherFragment, ShoeFragment}, 0, {Shoes, BetterShoes}}};
    for (const auto& [fragments, strings, expected] : cases) {
        SetItemCount(Strings, strings);
        // Fills the rewards by hand and calls OnReward below, which takes the place of a real
        // opening. The clearing keeps fragments of the previous case out of the list.
        player.chestData->rewardItems.clear();
        for (const int fragment : fragments)
            player.chestData->rewardItems.push_back({.rewardId = fragment, .rewardCount = 1});
        UIUnboxing::Open();
        Run(0.1);
        UIUnboxing::OnReward();
        // The order matters: the list must be complete before it can be closed, and the button
        // that leads to the equipment comes last. Click acts on the button itself, so no position
        // on the screen is needed.
        for (const char* const button : {"getItemSkipBtn", "getItemCloseBtn", "gotoBtn"})
            Node<UIUnboxing>(button).Get<engine::Button>()->Click();
        EXPECT_EQ(selected, expected);
    }
}

TEST_F(ChestsTest, PointsCanBeExchangedForAChestWhenTheyAreFull) {
    OpenPanel(0);
    Tap<UIChest>("receiveScoreRewardBtn");
    EXPECT_EQ(TakeRequests(), "");
    EXPECT_NE(TakePanelCalls().find("UITips::Show"), std::string::npos);
    // Both records need the new score: the client's decides what the panel shows, the server's
    // whether the exchange is granted. The event then makes the panel show the change.
    player.chestData->data->score = 50;
    server->Player().Snapshot().mutable_playerbox()->set_score(50);
    Dispatch(EventsDef::ON_OPEN_CHEST_RSP);
    EXPECT_TRUE(IsShown(Node<UIChest>("readyText")));
    EXPECT_FALSE(IsShown(Node<UIChest>("lackScoreText")));
    // The 50 points pay for one exchange, so the second tap sends nothing. Afterwards the score is
    // 0 and the next chest costs 120.
    TapTwice<UIChest>("receiveScoreRewardBtn");
    EXPECT_EQ(TakeRequests(), "OpenPointsBoxReq ");
    EXPECT_EQ(TakePanelCalls().find("UITips::Show"), std::string::npos);
    Run(1);
    EXPECT_EQ(Text<UIChest>("curChestCountText"), "x3");
    EXPECT_EQ(Text<UIChest>("scoreText"), "积分值0/120");

    // Enough for the next two prices, 120 and then 300. Here both taps are valid, so two requests
    // must go out.
    constexpr int TwoChests = 120 + 300;
    player.chestData->data->score = TwoChests;
    server->Player().Snapshot().mutable_playerbox()->set_score(TwoChests);
    TapTwice<UIChest>("receiveScoreRewardBtn");
    EXPECT_EQ(TakeRequests(), "OpenPointsBoxReq OpenPointsBoxReq ");
}

}  // namespace

// Tests the panels in which the player improves the character: coaches, the shop, equipment,
// exercise.
#include "ui/panels/growth.h"
#include "advanced_player_test.h"
#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "data/data_module.h"
#include "data/items_data.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/shop_datas.h"
#include "engine/ui/text.h"
#include "gameserver/bag.h"
#include "guide/lobby/lobby_guides.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/store/store_sections.h"
#include "ui/widgets/ui_store_common_item.h"

namespace {

// Drives the panels with taps on named nodes and waits until a panel is open or a value has
// changed. Stories can come up between pages, so most page changes are awaited with
// SkipStoriesUntil, which gets past them. Several tests change the bag on the server and then read
// player.itemDatas, so they need a wait in between for the change to reach the client. Others
// write straight into the client's data to set up a case. The fixed waits let panels settle, since
// a tap goes to a point on the screen and not to a node.
class GrowthTest : public AdvancedPlayerTest {
  protected:
    template <class Panel>
    void TapInside(const std::string& name, const std::string& below) const {
        // The keyword template is needed because the type of Node<Panel> depends on the template
        // parameter. Both nodes are looked up at the moment of the tap, so the panel must already
        // be in place.
        engine::Input::Tap(Node<Panel>(name)
                               .Find(below)
                               ->template Get<engine::Rectangle>()
                               ->ScreenRect()
                               .Center());
        WaitFor(0.6);
    }
};

TEST_F(GrowthTest, ShopOpensFromTheRecruitPageAndLeadsBack) {
    Tap<UIMain>("btnCoachRecruit");
    ASSERT_TRUE(SkipStoriesUntil([] { return UICoachRecruit::IsOpen(); }));
    WaitFor(0.5);
    Tap<UICoachRecruit>("backBtn");
    EXPECT_TRUE(UIMain::IsOpen() && !UICoachRecruit::IsOpen());
    Tap<UIMain>("btnCoachRecruit");
    ASSERT_TRUE(SkipStoriesUntil([] { return UICoachRecruit::IsOpen(); }));
    // The first round returns by the shop's own back button, the other two by the tab. The last
    // round starts from a page that was itself reached by the tab, so the way back has to work
    // repeatedly.
    for (const bool isByTab : {false, true, true}) {
        WaitFor(0.5);
        Tap<UICoachRecruit>("shopBtn");
        ASSERT_TRUE(SkipStoriesUntil([] { return UIStore::IsOpen(); }));
        EXPECT_FALSE(UICoachRecruit::IsOpen());
        WaitFor(0.5);
        isByTab ? Tap<UIBottomMenu>("tagShop") : Tap<UIStore>("btnBack");
        ASSERT_TRUE(SkipStoriesUntil([] { return UICoachRecruit::IsOpen(); }));
        EXPECT_FALSE(UIStore::IsOpen());
    }
}

TEST_F(GrowthTest, ShopAsksBeforeItSellsARacket) {
    constexpr int Coin = ItemConfManager::racketBuyCoin;
    ServerProvider::Current().Server()->Bag().TestAddItem(Coin, 2000, GetLife(), nullptr);
    UIBottomMenu::OnClickShopTabAndJumpToDress(Configs::FashionPart::Equip);
    ASSERT_TRUE(SkipStoriesUntil([] { return UIStore::IsOpen(); }));
    WaitFor(1);
    const auto rackets =
        Node<UIStore>("sections").Find("RacketStore")->GetAllInChildren<UIStoreCommonItem>();
    const auto isSoldOut = [](UIStoreCommonItem* racket) {
        return racket->FindNode("lockGo_Times")->ActiveSelf();
    };
    // Takes the first racket that can still be bought. The assertion below must come before any
    // call of tap, which dereferences found.
    const auto found = std::ranges::find_if_not(rackets, isSoldOut);
    ASSERT_NE(found, rackets.end());
    // Looks for the part inside the chosen racket only, because the other rackets have parts of
    // the same names.
    const auto tap = [&](std::string_view part) {
        engine::Input::Tap(engine::Rectangle::Of(*(*found)->FindNode(part))->ScreenRect().Center());
        WaitFor(0.6);
    };
    // Read after the waits above, so that the 2000 added coins are already included. If they
    // arrived later, they would hide the price in the comparisons below.
    const std::int64_t coins = player.itemDatas->GetItemCount(Coin);
    tap("itemBuyButton");
    Tap<UISelectConfirm>("BtnCancel");
    WaitFor(0.6);
    EXPECT_EQ(player.itemDatas->GetItemCount(Coin), coins);
    tap("itemBuyButton");
    Tap<UISelectConfirm>("BtnConfirm");
    // Any decrease counts, so the test does not depend on the price of the racket. The lock is
    // awaited separately, as it need not appear in the same frame as the new count.
    EXPECT_TRUE(WaitFor([&] { return player.itemDatas->GetItemCount(Coin) < coins; }));
    EXPECT_TRUE(WaitFor([&] { return isSoldOut(*found); }));
    // The list of rewards has to go first, or it could take the tap that is meant for the lock.
    UIRewardList::Close();
    WaitFor(0.6);
    tap("lockMaskBtn_Times");
    EXPECT_EQ(Node<UITips>("tip").Get<engine::Text>()->text, "已售罄") << "not only today";
}

TEST_F(GrowthTest, ShopAsksBeforeItSpendsDiamondsOrSellsWhatIsSoldOnce) {
    auto& bag = ServerProvider::Current().Server()->Bag();
    bag.TestAddItem(ItemConfManager::diamondID, 1000, GetLife(), nullptr);
    bag.TestAddItem(ItemConfManager::coinID, 10000, GetLife(), nullptr);
    // Takes away whatever number of these tickets the account has, so that the draw below has to
    // be offered for diamonds.
    const auto tickets = player.itemDatas->GetItemCount(ItemConfManager::appearanceID);
    bag.TestCostItem(ItemConfManager::appearanceID, static_cast<int>(tickets), GetLife(), nullptr);
    UIBottomMenu::OnClickShopTab();
    ASSERT_TRUE(SkipStoriesUntil([] { return UIStore::IsOpen(); }));
    WaitFor(1);
    const auto tap = [this](std::string_view sectionName, std::string_view buttonName) {
        const engine::SceneObject& section = *Node<UIStore>("sections").Find(sectionName);
        // Scrolls to the section first, because the tap needs the button's center to be on the
        // screen.
        UIStore::JumpToAPos(UIStore::ScrollPositionOf(section.Get<StoreSection>()->shopID));
        WaitFor(0.5);
        const auto buttons = section.GetAllInChildren<engine::Button>();
        // A section can hold several buttons, some of them hidden, so both the name and the
        // visibility must match.
        const auto button = std::ranges::find_if(buttons, [&](const engine::Button* found) {
            return found->Object().Name() == buttonName && found->Object().ActiveInHierarchy();
        });
        // A failed assertion leaves only this lambda, not the test. The caller therefore asserts
        // on its own that the question is open.
        ASSERT_NE(button, buttons.end()) << sectionName;
        engine::Input::Tap(engine::Rectangle::Of((*button)->Object())->ScreenRect().Center());
        WaitFor(0.6);
    };
    const auto money = [this] {
        return std::pair(player.itemDatas->GetDiamondCount(), player.itemDatas->GetGoldCount());
    };
    const auto before = money();
    // The questions offer 800 coins for 10 diamonds, one draw for 30 diamonds, and two gift boxes
    // for 1000 coins. The 1000 diamonds and 10000 coins added above cover each of these prices.
    const struct {
        const char *section, *button, *question;
    } cases[] = {{"storeCoin", "itemBuyButton", "购买金币x800吗？价格：钻石10"},
                 {"storeAppearance", "oneTimeBtn", "购买1次造型抽取吗？价格：钻石30"},
                 {"storeRankGiftBag", "buyBtn", "购买优秀礼盒x2吗？价格：金币1000"}};
    for (const auto& [section, button, question] : cases) {
        tap(section, button);
        ASSERT_TRUE(UISelectConfirm::IsOpen()) << question;
        EXPECT_EQ(Node<UISelectConfirm>("TextContent").Get<engine::Text>()->text, question);
        Tap<UISelectConfirm>("BtnCancel");
        WaitFor(0.6);
    }
    // Compares both currencies once, after all three questions were cancelled, so a charge for any
    // of them shows up here.
    EXPECT_EQ(money(), before);
}

TEST_F(GrowthTest, RecruitedCoachesAppearEvenIfTheNextResponseIsLate) {
    Tap<UIMain>("btnCoachRecruit");
    ASSERT_TRUE(SkipStoriesUntil([] { return UICoachRecruit::IsOpen(); }));
    WaitFor(0.5);
    // Only this request stays unanswered. The draw itself still gets its response, so its panel
    // can open.
    server.SimulateFaults({.silent = true, .request = "GetLotteryCoachDataReq"});
    Tap<UICoachRecruit>("LotteryFreeBtn");
    ASSERT_TRUE(WaitFor([] { return UICoachCardDraw::IsOpen(); }));
    WaitFor(1);
    EXPECT_FALSE(UINetReqMask::IsOpen()) << "the player does not have to wait";
    // The button must be hidden although the response to GetLotteryCoachDataReq is still missing,
    // so its state can't depend on that response.
    EXPECT_FALSE(Node<UICoachRecruit>("LotteryFreeBtn").ActiveSelf()) << "already used today";
}

TEST_F(GrowthTest, EquipmentTabOpensUpgradesAndExercises) {
    Tap<UIBottomMenu>("tagRole");
    ASSERT_TRUE(SkipStoriesUntil([] { return UIEquip::IsOpen(); }));
    EXPECT_FALSE(UIMain::IsOpen());
    WaitFor(0.5);
    Tap<UIEquip>("firstEquip");
    ASSERT_TRUE(Node<UIEquip>("uIEquipSelectedtem").ActiveSelf());
    TapInside<UIEquip>("uIEquipSelectedtem", "btnLvUp");
    ASSERT_TRUE(SkipStoriesUntil([] { return UIEquipUpgradeInfo::IsOpen(); }));
    Tap<UIEquipUpgradeInfo>("BtnClose");

    Tap<UIEquip>("BtnExercise");
    ASSERT_TRUE(SkipStoriesUntil([] { return UIExercise::IsOpen(); }));
    // The page behind is hidden while the exercise panel is open. Both ways to close the panel,
    // the back button and the tab, must show it again.
    EXPECT_FALSE(Node<UIEquip>("page").ActiveSelf());
    Tap<UIExercise>("exerciseBtn");
    EXPECT_TRUE(UITips::IsOpen());  // refused, because the account's level is too low
    Tap<UIExercise>("backBtn");
    EXPECT_FALSE(UIExercise::IsOpen());
    EXPECT_TRUE(Node<UIEquip>("page").ActiveSelf());
    Tap<UIEquip>("BtnExercise");
    ASSERT_TRUE(SkipStoriesUntil([] { return UIExercise::IsOpen(); }));
    Tap<UIBottomMenu>("tagRole");  // a change of the tab also closes the exercise panel
    EXPECT_FALSE(UIExercise::IsOpen());
    EXPECT_TRUE(Node<UIEquip>("page").ActiveSelf());

    Tap<UIBottomMenu>("tagStadium");
    ASSERT_TRUE(SkipStoriesUntil([] { return UISkinCustom::IsOpen(); }));
    EXPECT_FALSE(UIEquip::IsOpen());
    Tap<UIBottomMenu>("tagMain");
    ASSERT_TRUE(SkipStoriesUntil([] { return UIMain::IsOpen(); }));
    EXPECT_FALSE(UISkinCustom::IsOpen());
    ExpectNothingPausedOrBlocked();
}

TEST_F(GrowthTest, ChestsIntroduceAllNewEquipmentEvenIfThePlayerSkipsTheList) {
    Tap<UIMain>("TreasureBoxBtn");
    ASSERT_TRUE(SkipStoriesUntil([] { return UIChest::IsOpen(); }));
    Tap<UIChest>("openChestBtn");
    ASSERT_TRUE(WaitFor([] {
        return UIUnboxing::IsOpen() && Node<UIUnboxing>("getItemPanel").ActiveInHierarchy();
    }));
    // Replaces the rewards the server sent with four new items, so that the result does not depend
    // on chance. The panel has to be open by now, or the response could overwrite this list.
    player.chestData->rewardItems.clear();
    for (const int fragment : {34001, 34002, 34003, 34004})
        player.chestData->rewardItems.push_back(
            {.rewardId = fragment, .rewardCount = 1, .isNew = true});
    // Called by hand, so that the panel starts again with the replaced list.
    UIUnboxing::OnReward();
    // Taps again before the panel that introduces the first item is open.
    for (int taps = 0; taps < 4; ++taps)
        Node<UIUnboxing>("getItemSkipBtn").Get<engine::Button>()->Click();
    std::string introduced;
    // Allows five rounds for four items, so that a surplus introduction would also be noticed.
    // Normally the fifth wait ends the loop after two seconds. Each name is followed by a space,
    // hence the one at the end of the expected text.
    for (int i = 0; i < 5 && WaitFor([] { return UIEquipObtain::IsOpen(); }, 2); ++i) {
        WaitFor(1.1);  // the panel ignores taps in its first second
        introduced += Node<UIEquipObtain>("TxtName").Get<engine::Text>()->text + " ";
        Tap<UIEquipObtain>("BtnClose");
    }
    EXPECT_EQ(introduced, "疾风 雷鸣 赤焰 天穹 ");
    EXPECT_TRUE(Node<UIUnboxing>("getItemClickToCloseTextObj").ActiveInHierarchy());
}

// After a reconnection, the server repeats its latest notifications, also that about another drink.
TEST_F(GrowthTest, ReconnectionDoesNotCloseTheWindowForBuyingADrink) {
    uiconsumablespurchase::Open([] { uiconsumablespurchase::Show(2); });
    constexpr int OtherDrink = 62005;
    ServerProvider::Current().Server()->Bag().TestAddItem(OtherDrink, 1, GetLife(), nullptr);
    // The notification about the other drink must have been sent before the connection drops, or
    // there would be nothing to repeat.
    WaitFor(1);
    server.DropWebSockets();
    WaitFor(3);
    EXPECT_TRUE(uiconsumablespurchase::IsOpen());
}

// The server has processed both requests, but the connection breaks before the responses arrive.
TEST_F(GrowthTest, ReconnectionRepeatsRequestsInTheirOrder) {
    constexpr int Coin = ItemConfManager::coinID;
    const std::int64_t before = player.itemDatas->GetItemCount(Coin);
    auto& bag = ServerProvider::Current().Server()->Bag();
    // The delay is far longer than the two short waits below, so neither response arrives before
    // the connection breaks.
    server.SimulateFaults({.delay = 10'000});
    bag.TestAddItem(Coin, 5, GetLife(), nullptr);
    WaitFor(0.15);
    bag.TestCostItem(Coin, 300, GetLife(), nullptr);
    WaitFor(0.1);
    // Faults end before the connection is dropped, so that the repeated requests are answered
    // without delay.
    server.SimulateFaults({});
    server.DropWebSockets();
    WaitFor(3);
    // The net change is -295. If the repetition added the 5 coins twice, it would be -290, and if
    // it took the 300 twice, -595.
    EXPECT_EQ(player.itemDatas->GetItemCount(Coin), before + 5 - 300);
}

// Large counts must be shortened wherever they appear, so that they fit.
TEST_F(GrowthTest, NoPageWritesMillionsInFull) {
    LobbyGuides::GetInstance().ClearData();  // a guide would end when the next page opens
    constexpr std::int64_t Many = 123'456'789;
    // Writes the counts into the client's data only. The server's bag keeps its own.
    ItemConfManager::ForEach([&](const Configs::ItemConf* item) {
        if (item->Id != ItemConfManager::expID) player.itemDatas->GenItem(item->Id, Many);
    });
    // Returns a function that runs later, from the table of pages, so each lambda must capture the
    // part by value. The tab is set in the callback of Open.
    const auto equipment = [](Configs::EquipPart part) {
        return [part] { UIEquip::Open([part] { UIEquip::SetTab(part); }); };
    };
    constexpr int Racket = 30002, Bottle = 32001;
    const auto upgrade = [](int id) {
        return [id] {
            UIEquipUpgradeInfo::Open(
                [id] { UIEquipUpgradeInfo::RefreshView(*Equip1Manager::Get(id)); });
        };
    };
    const std::pair<const char*, std::function<void()>> pages[] = {
        {"home", [] { UIMain::Open(); }},
        {"store", [] { UIStore::Open(); }},
        {"chests", [] { UIChest::Open(); }},
        {"racket bags", [] { Ui_BallBag::Open(); }},
        {"training", [] { UISpecialty::Open(); }},
        {"training shop", [] { UISpecialtyShop::Open(); }},
        {"outfits", [] { UISkinCustom::Open(); }},
        {"coaches", [] { UICoach::Open(); }},
        {"star of a coach", [] { UICoachStarUp::Open(); }},
        {"training of a coach", [] { UICoachExercise::Open(); }},
        {"recruitment", [] { UICoachRecruit::Open(); }},
        {"rackets", equipment(Configs::EquipPart::Racket)},
        {"bottles", equipment(Configs::EquipPart::Juice)},
        {"upgrade of a racket", upgrade(Racket)},
        {"upgrade of a bottle", upgrade(Bottle)},
        {"exercise", [] { UIExercise::Open(); }},
        {"drinks", [] { uiconsumables::Open(); }}};
    for (const auto& [page, open] : pages) {
        open();
        // The counts were changed without a message from the server, so this event tells the open
        // panels to show them anew.
        Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
        SkipStories();
        // Goes through all open views, not just the page opened last, so bars and panels around it
        // are checked too.
        for (const engine::Ref<UIView>& view : UIMgr::Opens())
            for (const engine::Text* text : view->Object().GetAllInChildren<engine::Text>()) {
                // Hidden texts may hold anything, since the player does not see them.
                if (!text->Object().ActiveInHierarchy()) continue;
                EXPECT_EQ(text->text.find(std::to_string(Many)), std::string::npos)
                    << page << ": " << text->Object().Name() << ": " << text->text;
            }
    }
}

}  // namespace

/*
 * Tests the store and the dialog that buys several goods at once, from a tap through the request
 * to the changed prices, locks and counts. The client's shop data feeds the panels, while the test
 * server keeps its own record of the player and decides on purchases. Purchases also arrive by
 * other ways than the store's own buttons, and the open store has to show those too. Each test
 * first discards the requests or panel calls from opening wherever it later compares them.
 */
#include <gmock/gmock.h>

#include "config/tables/item_conf.h"
#include "config/tables/shop_goods.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/reward_events.h"
#include "data/rewards/shop_datas.h"
#include "gameserver/share.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/store/store_sections.h"
#include "ui/widgets/ui_store_common_item.h"

namespace {

// The shop for drills, goods that it sells, and the item that pays for them.
constexpr int DrillShop = 17, DrillGoods = 20004, DrillVoucher = 10033;

class StoreTest : public LobbyTest {
  protected:
    // The result of Find is dereferenced, so the name must be that of an existing section. A
    // hidden section can still be looked up, which the check of a removed shop needs.
    static engine::SceneObject& Section(std::string_view name) {
        return *Node<UIStore>("sections").Find(name);
    }
    static std::vector<UIStoreCommonItem*> Goods(std::string_view section) {
        return Section(section).GetAllInChildren<UIStoreCommonItem>();
    }
    // Taps the centre of a node inside the cell. The cell must be on the screen, so sections
    // further down need a scroll first.
    static void TapPart(engine::BoundComponent& cell, std::string_view node) {
        engine::Input::Tap(engine::Rectangle::Of(*cell.FindNode(node))->ScreenRect().Center());
        Run(0.1);
    }
    // Raises the count on the server, which accepts or refuses payments, and in the client, which
    // shows prices and checks them before it sends a request.
    void Give(int item, int count) {
        server->Player().Give({item}, {count});
        SetItemCount(item, Count(item) + count);
    }
    std::int64_t Count(int item) const { return player.itemDatas->GetItemCount(item); }
};

TEST_F(StoreTest, HidesShopsThatTheServerDoesNotList) {
    UIStore::Open();
    Run(0.5);
    EXPECT_EQ(TakeRequests(), "GetShopDataReq ");
    EXPECT_EQ(Goods("storeDaily").size(), 10u);
    EXPECT_EQ(Goods("storeCoin").size(), 2u);
    player.shopDatas->dicShopData.erase(ShopDatas::StoreCoinConfigID);
    auto& daily = player.shopDatas->dicShopData[ShopDatas::StoreDailyConfigID];
    // Removes six goods from index 4 on, so of the ten just the first four remain.
    daily->mutable_goods()->DeleteSubrange(4, 6);
    Dispatch(EventsDef::ON_ALL_SHOP_REFRESH);
    EXPECT_FALSE(Section("storeCoin").ActiveSelf());
    EXPECT_EQ(Goods("storeDaily").size(), 4u);

    // Closing another tab must not close the store.
    Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Game);
    EXPECT_TRUE(UIStore::IsOpen());
    Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Shop);
    EXPECT_FALSE(UIStore::IsOpen());
}

TEST_F(StoreTest, TwoQuickTapsBuyOnce) {
    UIStore::Open();
    Run(0.5);
    TakeRequests();
    // These notes cost 300 coins and can be bought once a day.
    UIStoreCommonItem& notes = *Goods("storeDaily").at(1);
    TapPart(notes, "itemBuyButton");
    // Comes 0.1 seconds after the first tap. Either the purchase is still running or the goods are
    // already sold out, and neither may lead to a second request.
    TapPart(notes, "itemBuyButton");
    EXPECT_EQ(TakeRequests(), "BuyShopGoodReq ");
    EXPECT_TRUE(notes.FindNode("lockGo_Times")->ActiveSelf());
    UIRewardList::Close();
    Run(0.5);
    TakePanelCalls();
    // The limit for the day is reached, so the tap brings a hint and no request.
    TapPart(notes, "itemBuyButton");
    EXPECT_EQ(TakePanelCalls(), "UITips::Show ");
    EXPECT_EQ(TakeRequests(), "");

    BeginDay();
    EXPECT_FALSE(Goods("storeDaily").at(1)->FindNode("lockGo_Times")->ActiveSelf());

    constexpr int Notes = 1502;
    GiveItem(ItemConfManager::coinID, 300);
    TakeRequests();
    // Buys the same goods without touching their cell. The store has to lock the cell from the
    // response alone, as no request for the whole shop may follow.
    player.shopDatas->ReqBuyShopGoodWithGoodsId(Notes);  // as in the pop-up UiMore
    Run(0.2);
    EXPECT_TRUE(Goods("storeDaily").at(1)->FindNode("lockGo_Times")->ActiveSelf());
    EXPECT_EQ(TakeRequests(), "BuyShopGoodWithGoodsIdReq ") << "the response contains the goods";
}

TEST_F(StoreTest, LimitsTheRefreshesOfADay) {
    UIStore::Open();
    Run(0.5);
    // Four texts but three refreshes: the last round taps at 0. As the requests are taken before
    // each tap, the check after the loop concerns just that one.
    for (const char* left : {"刷新(3)", "刷新(2)", "刷新(1)", "刷新(0)"}) {
        EXPECT_EQ(
            Section("storeDaily").Find("head/refeshBtn/refreshTimeText")->Get<engine::Text>()->text,
            left);
        TakeRequests();
        engine::Input::Tap(engine::Rectangle::Of(*Section("storeDaily").Find("head/refeshBtn"))
                               ->ScreenRect()
                               .Center());
        Run(0.5);
    }
    EXPECT_EQ(TakeRequests(), "");
}

TEST_F(StoreTest, ADrawReducesTheDrawsUntilTheGuaranteedPrize) {
    UIStore::Open();
    Run(0.5);
    // The box has to be scrolled into view, since the tap below goes to a position on the screen.
    UIStore::JumpToAPos(UIStore::ScrollPositionOf(ShopDatas::StoreAppearanceConfigID));
    Run(0.1);
    engine::SceneObject& box = *Section("storeAppearance").Find("box");
    // A reference to the text of the node, not a copy, so the later comparisons see what the draws
    // have changed.
    const std::string& left = box.Find("guaranteeLeft")->Get<engine::Text>()->text;
    EXPECT_EQ(left, "再开30次必得闪耀造型");
    engine::Input::Tap(
        engine::Rectangle::Of(*box.Find("draws/free/freeBtn"))->ScreenRect().Center());
    Run(0.5);
    EXPECT_EQ(left, "再开29次必得闪耀造型");
    // The free draw has lowered the number from 30 to 29. A paid draw must count as well, even
    // when it does not start in the store.
    constexpr int DIAMONDS = 10002, DRAW_FOR_DIAMONDS = 1104;
    Give(DIAMONDS, 30);
    player.shopDatas->ReqBuyShopGoodWithGoodsId(DRAW_FOR_DIAMONDS);  // as in UiMore
    Run(0.5);
    EXPECT_EQ(left, "再开28次必得闪耀造型");
}

TEST_F(StoreTest, ClothesFromADrawAreSoldOut) {
    UIStore::Open();
    Run(0.5);
    const auto isSoldOut = [] {
        return Goods("CoatStore").at(0)->FindNode("lockGo_Times")->ActiveSelf();
    };
    EXPECT_FALSE(isSoldOut());
    constexpr int Shirt = 50004;
    server->Player().Give({Shirt}, {1});  // as if the following draw contained it
    player.shopDatas->ReqBuyShopGood(ShopDatas::StoreAppearanceConfigID,
                                     ShopDatas::AppearanceFreeGrid);
    Run(0.2);
    EXPECT_TRUE(isSoldOut());
}

TEST_F(StoreTest, ScrollsToAShopAndShowsItsCurrency) {
    UIStore::Open();
    Run(0.5);
    TakePanelCalls();
    UIStore::JumpToAPos(UIStore::ScrollPositionOf(ShopDatas::CoatStoreConfigID));
    Run(0.1);
    // The upper edge, as y is the lower one. After the jump, the edge of the section must meet
    // that of the visible area, with a tolerance of 2 for rounding.
    const auto top = [](engine::SceneObject& node) {
        const engine::Rect place = engine::Rectangle::Of(node)->ScreenRect();
        return place.y + place.height;
    };
    EXPECT_NEAR(top(Section("CoatStore")), top(*Node<UIStore>("shopContentRect").Parent()), 2);
    // Scrolling makes the bar at the top show other currencies. Just the last call counts, because
    // that one decides what stays visible.
    EXPECT_THAT(TakePanelCalls(), testing::EndsWith(" UIBottomMenu::ShowMoney "));
    std::set<int> money;
    Section("CoatStore").Get<StoreSection>()->AddCurrencies(money);
    EXPECT_EQ(money, std::set{ItemConfManager::dressBuyCoin});
}

// Fixture for the dialog that buys several of the same goods at once. The first two are sold at
// half price.
class CommonBuyTest : public StoreTest {
  protected:
    CommonBuyTest() {
        // The goods exist in the client only after the shops have been loaded, and the pointer
        // from GetGoodsGruid is dereferenced right away.
        player.shopDatas->ReqAllShop();
        Run(0.1);
        Offer(*player.shopDatas->GetGoodsGruid(DrillShop, 1));
    }
    // The callback captures the goods by value, so it does not depend on the caller's object.
    // After a purchase, the dialog passes on the goods with their new number of purchases, which a
    // test can offer again.
    void Offer(const Share::GoodsGrid& goods) {
        UICommonBuy::Open([this, goods] {
            UICommonBuy::Show(goods, [this](const Share::GoodsGrid& next) { bought = next; });
        });
        Run(0.5);
        TakeRequests();
        TakePanelCalls();
    }

    // What the goods cost, in vouchers.
    const int price = ShopGoodsManager::GetByShopGrid(DrillShop, 1)->ConsumeItemCount;
    // Uses price, so it must be declared after it. The division rounds down.
    const int halfPrice = price / 2;
    // Stays empty, with goods ID 0, until a purchase succeeds.
    Share::GoodsGrid bought;
};

TEST_F(CommonBuyTest, SellsSeveralAtTheSamePriceThenShowsTheNextPrice) {
    Give(DrillVoucher, 100);
    const std::int64_t before = Count(DrillGoods);
    // The number starts at 1 and cannot go lower, so the tap brings a hint.
    Tap<UICommonBuy>("reduceBtn");
    EXPECT_EQ(TakePanelCalls(), "UITips::Show ");
    Tap<UICommonBuy>("addBtn");
    EXPECT_EQ(Text<UICommonBuy>("buyNumText"), "2");
    EXPECT_EQ(Text<UICommonBuy>("currencyNum"), std::to_string(2 * halfPrice));
    // Two is already the most that can be bought at half price, so this brings a hint as well.
    Tap<UICommonBuy>("maxBtn");
    EXPECT_EQ(TakePanelCalls(), "UITips::Show ");

    server->requestNames.clear();
    Tap<UICommonBuy>("buyBtn");
    EXPECT_EQ(TakeRequests(), "BuyShopGoodWithGoodsIdReq ");
    EXPECT_FALSE(UICommonBuy::IsOpen());
    EXPECT_EQ(bought.buytimes(), 2);
    // Two purchases add ten drills, five for each.
    EXPECT_EQ(Count(DrillGoods), before + 10);
    EXPECT_EQ(Count(DrillVoucher), 100 - 2 * halfPrice);

    Offer(bought);
    EXPECT_FALSE(Node<UICommonBuy>("discount").ActiveSelf());
    EXPECT_EQ(Text<UICommonBuy>("currencyNum"), std::to_string(price));
}

TEST_F(CommonBuyTest, SaysWhetherMoreAreSoldAtAnotherPrice) {
    const std::string none = "已经是最大购买次数";
    // The dialog sells at one price at a time. With 0 or 1 bought, it stops at the two discounted
    // ones, so 2 or 1 remain. After that the daily limit of 6 counts: 2 + 4 and 5 + 1.
    const struct {
        int bought, most;
        std::string hint;
    } cases[] = {{0, 2, "当前折扣只剩2次，买完后可按新价格再买"},
                 {1, 1, "当前折扣只剩1次，买完后可按新价格再买"},
                 {2, 4, none},
                 {5, 1, none}};
    std::string shown;
    UITips::Show.Use([&](const std::string& text) { shown = text; });
    for (const auto& [alreadyBought, most, hint] : cases) {
        Share::GoodsGrid goods = *player.shopDatas->GetGoodsGruid(DrillShop, 1);
        goods.set_buytimes(alreadyBought);
        Offer(goods);
        // The first tap reaches the maximum. The other two try to go beyond it and must leave both
        // the number and the hint unchanged.
        for (const char* button : {"maxBtn", "maxBtn", "addBtn"}) Tap<UICommonBuy>(button);
        EXPECT_EQ(Text<UICommonBuy>("buyNumText"), std::to_string(most)) << alreadyBought;
        EXPECT_EQ(shown, hint) << alreadyBought;
    }
}

TEST_F(CommonBuyTest, ShowsTheFirstPriceAgainOnANewDay) {
    Give(DrillVoucher, 100);
    Tap<UICommonBuy>("maxBtn");
    // Midnight passes while the dialog is open with two selected. The number and the discount must
    // survive it.
    BeginDay();
    EXPECT_EQ(Text<UICommonBuy>("buyNumText"), "2");
    EXPECT_EQ(Text<UICommonBuy>("currencyNum"), std::to_string(2 * halfPrice));
    Tap<UICommonBuy>("buyBtn");
    UIRewardList::Close();
    Offer(bought);
    EXPECT_EQ(Text<UICommonBuy>("currencyNum"), std::to_string(price));
    // The dialog was opened at the full price, and the new day brings the discount back. The
    // purchase then counts as the first of that day. In total, three were bought at half price.
    BeginDay();
    EXPECT_EQ(Text<UICommonBuy>("currencyNum"), std::to_string(halfPrice));
    Tap<UICommonBuy>("buyBtn");
    EXPECT_EQ(bought.buytimes(), 1) << "the shop must still learn of the purchase";
    EXPECT_EQ(Count(DrillVoucher), 100 - 3 * halfPrice);
}

TEST_F(CommonBuyTest, StaysOpenAndCostsNothingIfTheServerRefuses) {
    // One voucher too few: the client notices this itself, sends nothing and notes which item the
    // player lacks.
    SetItemCount(DrillVoucher, halfPrice - 1);
    Tap<UICommonBuy>("buyBtn");
    EXPECT_EQ(TakeRequests(), "");
    EXPECT_EQ(player.itemDatas->uiCache.getMoreItemId, DrillVoucher);
    SetItemCount(DrillVoucher, 100);
    SimulateFaults("code 102 for BuyShopGoodWithGoodsIdReq");
    Tap<UICommonBuy>("buyBtn");
    EXPECT_TRUE(UICommonBuy::IsOpen());
    // The callback must not run after a refusal, so the goods are still empty and the vouchers
    // complete.
    EXPECT_EQ(bought.goodsid(), 0);
    EXPECT_EQ(Count(DrillVoucher), 100);
}

}  // namespace

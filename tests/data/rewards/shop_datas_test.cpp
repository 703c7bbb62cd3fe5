/*
 * Feeds the shop module server responses by hand and checks what it stores, which callbacks run
 * and which requests it sends. A test calls a request method, passes the matching response to
 * Receive() and then reads the stored data, the log or the names of the sent requests. Tests that
 * read purchases call Fetch() first, because it fills dicShopData. Titles and the gift pack are
 * tested without it, through their own responses and a push.
 */
#include "data/rewards/shop_datas.h"

#include "config/tables/equip_1.h"
#include "config/tables/shop_goods.h"
#include "core/events/reward_events.h"
#include "data/player_test.h"
#include "gameserver/shop.pb.h"
#include "ui/panels/rewards.h"

using Configs::ShopGoodsConditionType;

namespace {

class ShopDatasTest : public PlayerTest {
  protected:
    static void AddGrid(Share::ShopData& shop, int grid, int goodsId, int buyTimes) {
        Share::GoodsGrid& goods = *shop.add_goods();
        goods.set_grid(grid);
        goods.set_goodsid(goodsId);
        goods.set_buytimes(buyTimes);
    }
    // Loads shops 1 and 7. Each sells goods at the positions 5, 1 and 3.
    void Fetch() {
        shops->ReqAllShop();
        Shop::GetShopDataRsp response;
        for (const int shopId : {1, 7}) {
            Share::ShopData& shop = *response.add_shops();
            shop.set_shopid(shopId);
            for (const int grid : {5, 1, 3}) AddGrid(shop, grid, 100 + grid, 1);
        }
        Receive(response);
        // Discards the requests made so far, so that a later TakeRequests() shows what the test
        // itself has sent.
        TakeRequests();
    }

    const std::shared_ptr<ShopDatas> shops = player.shopDatas;
};

TEST_F(ShopDatasTest, CountsPurchasesAndUpdatesTheGoods) {
    Fetch();
    // The response lists the positions 5, 1, 3, so position 1 at index 0 shows that the goods were
    // reordered.
    EXPECT_EQ(shops->dicShopData[1]->goods(0).grid(), 1);
    EXPECT_EQ(shops->GetShopBuyTimes(1), 21);
    // Shop 7 gives the plain sum 1 + 1 + 1. An unknown shop, such as 8 below, counts as 0.
    EXPECT_EQ(shops->GetShopBuyTimes(7), 3);
    EXPECT_EQ(shops->GetShopBuyTimes(8), 0);

    RecordEvent("refresh", EventsDef::ON_ALL_SHOP_REFRESH);
    shops->ReqBuyShopGood(7, 2);  // not sent, because the shop sells nothing at position 2
    shops->ReqBuyShopGood(7, 3);
    EXPECT_EQ(TakeRequests(), "BuyShopGoodReq ");
    // After the reordering, index 1 is position 3. The purchase response carries no adtimes, so
    // the 4 survives only if the response is merged into the stored goods instead of replacing
    // them.
    shops->dicShopData[7]->mutable_goods(1)->set_adtimes(4);
    Shop::BuyShopGoodRsp bought;
    bought.set_shopid(7);
    bought.mutable_grid()->set_grid(3);
    bought.mutable_grid()->set_buytimes(2);
    bought.add_records(5);
    Receive(bought);
    EXPECT_EQ(TakeLog(), "refresh ");
    EXPECT_EQ(shops->GetGoodsGruid(7, 3)->buytimes(), 2);
    EXPECT_EQ(shops->GetGoodsGruid(7, 3)->adtimes(), 4);
    EXPECT_EQ(shops->dicShopData[7]->records(0), 5);
}

TEST_F(ShopDatasTest, GoodsAreLockedUntilOthersAreBought) {
    Fetch();
    // The placeholder becomes the number of purchases needed: 2 for goods 1 and 3 for goods 2.
    // Goods 103 were bought once in each of the two shops, which makes 2.
    const std::string row = ",0,0,0,0,0,0,0,,3,{},,,0,0,0,0,0,0,103,,,\n";
    LoadRows<ShopGoodsManager>("1" + fmt::format(fmt::runtime(row), 2) + "2" +
                               fmt::format(fmt::runtime(row), 3));
    const auto lock = [&](int goodsId) {
        const ShopDatas::Lock lock = shops->GetIsLockedByBefore(goodsId);
        return fmt::format("{} {}/{}", lock.isLocked, lock.bought, lock.needed);
    };
    EXPECT_EQ(lock(1), "false 2/2");
    EXPECT_EQ(lock(2), "true 2/3");
    // Goods without a row in the table are not locked.
    EXPECT_EQ(lock(3), "false 0/0");
    EXPECT_EQ(ShopDatas::GetGoodLockTip(ShopGoodsConditionType::ShopGoodsConditionTypeFrequency, 1),
              "");
}

TEST_F(ShopDatasTest, SimultaneousRequestsForGoodsAreAllAnswered) {
    shops->titleGrid[5];
    // Both calls wait for the same type of response. The first response belongs to GetGoodsData(),
    // so title 5 outlives it; the second replaces the titles with goods 6.
    shops->GetGoodsData({1}, [&](const auto&) { log += "goods "; });
    shops->RefreshTitleGrid([&] { log += "titles "; });
    Receive(Shop::GetGoodsDataRsp());
    Run(0.1);
    EXPECT_TRUE(shops->titleGrid.contains(5));
    Shop::GetGoodsDataRsp response;
    response.add_goods()->set_goodsid(6);
    Receive(response);
    EXPECT_EQ(TakeLog(), "goods titles ");
    EXPECT_EQ(shops->titleGrid.size(), 1u);
    EXPECT_TRUE(shops->titleGrid.contains(6));

    shops->RefreshTitleGrid([&] { log += "refused "; });
    Shop::GetGoodsDataRsp refusal;
    // A refusal still runs the callback, but keeps the old titles.
    refusal.set_code(Code::MISS_DATA);
    Receive(refusal);
    EXPECT_EQ(TakeLog(), "refused ");
    EXPECT_TRUE(shops->titleGrid.contains(6));
}

TEST_F(ShopDatasTest, FirstGiftPackCanOnlyBeBoughtWhenItsDataHasArrived) {
    shops->OnLogin();
    const auto calls = Panels::Called().Add([&](const std::string& call) { log += call + " "; });
    shops->BuyGiftPack();
    EXPECT_FALSE(shops->HasUnclaimedFirstGift());
    Shop::NotifyGift push;
    push.set_ispop(true);
    push.mutable_data()->set_goodsid(9);
    Receive(push);
    EXPECT_TRUE(shops->HasUnclaimedFirstGift());
    // The early BuyGiftPack() is covered here too: it has neither opened a panel nor sent a
    // request.
    EXPECT_EQ(TakeLog() + TakeRequests(), "UIMain::ShowFirstGiftBtn ");
    shops->OpenGiftUI();
    Receive(Shop::OpenGiftRsp());
    EXPECT_EQ(shops->giftData->goodsId, 9);
}

}  // namespace

// Tests the shops, and the gift for new players.
#include "config/tables/shop.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/shop_goods.h"
#include "config/tables/treasure_chest_draw_conf.h"
#include "gameserver/bag.h"
#include "gameserver/bag.pb.h"
#include "gameserver/external.h"
#include "gameserver/external.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.h"
#include "gameserver/shop.pb.h"
#include "local_server/connected_player_test.h"
#include "local_server/rules_test.h"
#include "local_server/tables.h"

using namespace CommonProtocol::Commonerror;

namespace {

// Goods whose ConsumeItemId has this value are paid for with the token of an advertisement, not
// with a balance in the bag.
constexpr int ADVERTISEMENT = 10005;

using ShopTest = ConnectedPlayerTest;
using ShopRulesTest = RulesTest;

// Walks one purchase through its refusals: no gold, then exactly the price, then the limit. The
// second half does the same for goods that need a token.
TEST_F(ShopTest, SellsOnlyWhatThePlayerCanPayFor) {
    const auto shops = Ask(Root().Shop().GetShopDataAsync(0));
    EXPECT_EQ(shops.shops_size(), static_cast<int>(server::Rows<ShopManager>().size()));
    // The row must have no discount and a limit of one purchase. Otherwise ConsumeItemCount would
    // not be the exact price, or the last purchase would not reach the limit.
    const Configs::ShopGoods* goods = server::First<ShopGoodsManager>([](const auto& row) {
        return row.ConsumeItemId == GOLD && row.BuyTimesLimit == 1 && row.DiscountRate.empty();
    });
    ASSERT_TRUE(goods);
    const auto buy = [&] {
        return Ask(Root().Shop().BuyShopGoodWithGoodsIdAsync(goods->Id, 1, ""));
    };
    // Takes all the gold away, so that adding ConsumeItemCount below gives exactly the price, and
    // the balance must end at 0.
    Ask(Root().Bag().TestCostItemAsync(GOLD, static_cast<int>(items[GOLD])));
    EXPECT_EQ(buy().code(), ITEM_NOT_ENOUGH);
    Ask(Root().Bag().TestAddItemAsync(GOLD, goods->ConsumeItemCount));
    EXPECT_EQ(buy().grid().buytimes(), 1);
    EXPECT_EQ(items[GOLD], 0);
    // The player has no gold at this point either, so UP_LIMIT instead of ITEM_NOT_ENOUGH shows
    // that the limit is checked before the price.
    EXPECT_EQ(buy().code(), UP_LIMIT);

    const Configs::ShopGoods* gift = server::First<ShopGoodsManager>(
        [](const auto& row) { return row.ConsumeItemId == ADVERTISEMENT; });
    const auto watch = [&](const std::string& token) {
        return Ask(Root().Shop().BuyShopGoodWithGoodsIdAsync(gift->Id, 1, token)).code();
    };
    // The token has to come from the server. A refused token must not use up the purchase, because
    // the next line buys the same goods with a real one.
    EXPECT_EQ(watch("made up"), AD_VERIFY_FAIL);
    EXPECT_EQ(watch(Ask(Root().External().GetAdTokenAsync()).token()), SUCCESS);
}

TEST_F(ShopRulesTest, KeepsOnlyTheLatestTokensOfAbortedAdvertisements) {
    std::string token;
    // None of these 100 tokens is redeemed, as if the player had aborted each advertisement. Fewer
    // than 50 may remain, and the newest must be among them.
    for (int i = 0; i < 100; ++i) token = account.CreateAdToken();
    EXPECT_LT(account.progress.adTokens.size(), 50u);
    EXPECT_TRUE(account.RedeemAdToken(token));
    // Redeeming a token uses it up, so the same token cannot pay twice.
    EXPECT_FALSE(account.RedeemAdToken(token));
}

TEST_F(ShopRulesTest, RefusesMoreThanADayAllows) {
    const Configs::Shop& shop =
        *server::First<ShopManager>([](const auto& row) { return row.RefreshNum > 0; });
    // Today's refreshes already equal RefreshNum. The request below still carries a valid token,
    // so the refusal can come only from the limit.
    account.today.shopRefreshes[shop.Id] = shop.RefreshNum;
    Shop::RefreshShopReq refresh;
    refresh.set_shopid(shop.Id);
    refresh.set_adtoken(account.CreateAdToken());
    EXPECT_EQ(Ask(refresh).code(), UP_LIMIT);

    constexpr int DRAW_SHOP = 1, FREE_GOLD = 1501, FREE_DRAW = 1101;
    // Marks both free goods as bought, since either of them would make HasFreeGoods return true.
    account.progress.purchases[FREE_GOLD] = 1;
    account.progress.purchases[FREE_DRAW] = 1;
    EXPECT_FALSE(server::HasFreeGoods(account)) << "the next draw costs an advertisement";
    account.progress.purchases[FREE_DRAW] = 0;
    // Leaves exactly one draw for today: the first request below succeeds and the second reaches
    // PurchaseLimit.
    account.today.prizeDraws = server::Row<TreasureChestDrawConfManager>(1)->PurchaseLimit - 1;
    Shop::BuyShopGoodReq draw;
    draw.set_shopid(DRAW_SHOP);
    draw.set_grid(1);
    EXPECT_TRUE(server::HasFreeGoods(account));
    EXPECT_EQ(Ask(draw).code(), SUCCESS);
    EXPECT_EQ(Ask(draw).code(), UP_LIMIT);
    // The goods count as free again, but the draws of the day are used up. HasFreeGoods must look
    // at both counters.
    account.progress.purchases[FREE_DRAW] = 0;
    EXPECT_FALSE(server::HasFreeGoods(account)) << "there are no draws left today";

    // Sets the advertisements watched to AdsLimit, so the server must refuse to issue another
    // token.
    account.Snapshot().mutable_addata()->set_n(
        server::Row<NormalConstParameterManager>(1)->AdsLimit);
    EXPECT_EQ(Ask(External::GetAdTokenReq()).code(), UP_LIMIT);
}

// Only the first two of these goods are sold at half price.
TEST_F(ShopRulesTest, SellsOnlyTheFirstGoodsAtADiscount) {
    const Configs::ShopGoods& goods = *server::First<ShopGoodsManager>([](const auto& row) {
        return row.DiscountRate == std::vector{50, 50};
    });
    // Two full prices pay for three pieces: 0.5 + 0.5 + 1 = 2. Four pieces would cost 0.5 + 0.5 +
    // 1 + 1 = 3, so that request fails and must not take anything.
    account.Give({goods.ConsumeItemId}, {2 * goods.ConsumeItemCount});
    Shop::BuyShopGoodWithGoodsIdReq request;
    request.set_goodsid(goods.Id);
    request.set_num(4);
    EXPECT_EQ(Ask(request).code(), ITEM_NOT_ENOUGH);
    request.set_num(3);
    EXPECT_EQ(Ask(request).code(), SUCCESS);
    EXPECT_EQ(account.CountOf(goods.ConsumeItemId), 0);
}

// The player gets a fragment of a racket, which unlocks the racket. From then on, the shop sells
// fragments of this racket, but not the racket itself.
TEST_F(ShopRulesTest, OwnedRacketIsSoldOut) {
    constexpr int RACKET = 3020, FRAGMENTS = 3015, FRAGMENT = 34004, COIN = 10018;
    const auto buy = [&](int goods) {
        Shop::BuyShopGoodWithGoodsIdReq request;
        request.set_goodsid(goods);
        request.set_num(1);
        return Ask(request).code();
    };
    account.Give({COIN}, {5000});
    // The player has coins but no fragment yet, so the answer is LOCK and not a lack of coins.
    EXPECT_EQ(buy(FRAGMENTS), LOCK);
    account.Give({FRAGMENT}, {1});
    // Read before the refused purchase, to prove that the refusal does not cost coins.
    const std::int64_t coins = account.CountOf(COIN);
    EXPECT_EQ(buy(RACKET), UP_LIMIT);
    EXPECT_EQ(account.CountOf(COIN), coins);
    EXPECT_EQ(buy(FRAGMENTS), SUCCESS);
}

// The missions for purchases lead the player to the store. Purchases from before the store was
// unlocked must not complete them.
TEST_F(ShopRulesTest, PurchasesCountForMissionsOnceTheStoreIsUnlocked) {
    constexpr int GOLD_FOR_DIAMONDS = 1701, DIAMONDS_FOR_AN_AD = 1301, DIAMOND = 10002;
    account.Give({DIAMOND}, {100});
    // Buys one piece and returns how many purchases the missions have counted so far. The check
    // for SUCCESS ensures that a count of 0 does not come from a refused purchase.
    const auto countedAfter = [&](int goods) {
        Shop::BuyShopGoodWithGoodsIdReq request;
        request.set_goodsid(goods);
        request.set_num(1);
        EXPECT_EQ(Ask(request).code(), SUCCESS);
        return server::CountFor(account.progress.actions,
                                static_cast<int>(server::PlayerAction::Buy));
    };
    EXPECT_EQ(countedAfter(GOLD_FOR_DIAMONDS), 0);
    // From this level on, purchases can count. The goods for an advertisement still leave the
    // count at 0, while the same goods that were ignored before now raise it to 1.
    account.Snapshot().mutable_playerlv()->set_bestlv(6);
    EXPECT_EQ(countedAfter(DIAMONDS_FOR_AN_AD), 0);
    EXPECT_EQ(countedAfter(GOLD_FOR_DIAMONDS), 1);
}

TEST_F(ShopRulesTest, OffersTheFirstGiftUntilAllDaysAreClaimed) {
    // Clears the old notifications first, so that only a gift announced by this visit to the main
    // view counts.
    const auto isOffered = [&] {
        account.notifications.clear();
        Ask(Player::EnterMainViewReq());
        return CountNotifications<Shop::NotifyGift>() > 0;
    };
    constexpr int STORY = 2004;
    account.Snapshot().mutable_playerlv()->set_bestlv(9);
    const auto isListed = [&] {
        return std::ranges::count(Ask(Player::EnterMainViewReq()).plots(), STORY) == 1;
    };
    EXPECT_TRUE(isListed());
    Shop::BuyShopGoodWithGoodsIdReq purchase;
    // The goods differ from one gift to another, so the id is taken from the gift in the account's
    // state. Buying these goods opens the gift.
    purchase.set_goodsid(account.State<Shop::OpenGiftRsp>().data().goodsid());
    purchase.set_num(1);
    purchase.set_adtoken(account.CreateAdToken());
    EXPECT_EQ(Ask(purchase).code(), SUCCESS);
    EXPECT_FALSE(isListed()) << "the story announces a gift that the player has opened";
    // Each round is one day: the gift is offered, the first claim succeeds and the second finds
    // nothing.
    for (int day = 1; day <= 3; ++day) {
        EXPECT_TRUE(isOffered());
        EXPECT_EQ(Ask(Shop::ReceiveGiftRewardReq()).code(), SUCCESS);
        EXPECT_EQ(Ask(Shop::ReceiveGiftRewardReq()).code(), MISS_DATA)
            << "the next reward is for tomorrow";
        // Makes the last recorded day an old one, so that ResetOnNewDay starts the next day
        // without waiting for the clock.
        account.progress.lastDay = 0;
        account.ResetOnNewDay();
    }
    EXPECT_FALSE(isOffered());
}

TEST_F(ShopRulesTest, PurchaseReturnsTheDrawsSinceTheLastSpecialPrize) {
    Shop::BuyShopGoodReq free;
    free.set_shopid(1);
    free.set_grid(1);
    Ask(free);
    // The result of the first request is ignored. The count in the second response includes both
    // draws.
    EXPECT_EQ(Ask(free).records(2), 2);
}

}  // namespace

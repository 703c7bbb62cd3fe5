/*
 * Checks the price of goods whose first purchases are cheaper, for a single piece and for several
 * at once.
 */
#include "config/goods_price.h"

#include <gtest/gtest.h>

#include "config/tables/shop_goods.h"

using Configs::GoodsPrice;

namespace {

TEST(GoodsPriceTest, FirstPurchasesAreDiscountedAndOnlyEqualPricesAreSoldTogether) {
    Configs::ShopGoods goods;
    goods.ConsumeItemCount = 100;
    goods.BuyTimesLimit = 5;
    goods.DiscountRate = {50, 50, 80};
    // After 2 purchases the next costs 80 and the one after it 100, so the limit is 1. After 3,
    // two pieces at 100 remain.
    constexpr int Limits[] = {2, 1, 1, 2, 1, 0}, Next[] = {50, 50, 80, 100, 100, 100};
    for (int bought = 0; bought <= 5; ++bought) {
        EXPECT_EQ((GoodsPrice{goods, bought}.Limit()), Limits[bought]) << bought;
        EXPECT_EQ((GoodsPrice{goods, bought}.Of(1)), Next[bought]) << bought;
    }
    // A sum may cross price steps: 50 + 50 + 80 + 100 = 280.
    EXPECT_EQ(GoodsPrice{goods}.Of(4), 280);
    goods.BuyTimesLimit = 0;
    EXPECT_LT((GoodsPrice{goods, 4}.Limit()), 1);
}

TEST(GoodsPriceTest, PriceIsRoundedDown) {
    constexpr struct {
        int price, percent, count, sum;
    } Cases[] = {{100, 53, 1, 52}, {100, 59, 1, 58}, {3, 50, 2, 2}};
    // Each piece is rounded down before adding: 3 at 50 percent is 1.5, so two cost 1 + 1 = 2, not
    // 3.
    for (const auto& [price, percent, count, sum] : Cases) {
        Configs::ShopGoods goods;
        goods.ConsumeItemCount = price;
        goods.DiscountRate = {percent, percent};
        EXPECT_EQ(GoodsPrice{goods}.Of(count), sum) << price << " at " << percent;
    }
}

}  // namespace

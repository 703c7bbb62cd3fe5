/*
 * Derives prices from DiscountRate, whose index is the number of earlier purchases. Purchases
 * beyond the list cost 100 percent.
 */
#include "config/goods_price.h"

#include "config/tables/shop_goods.h"

namespace Configs {

int GoodsPrice::Percent(int later) const {
    const auto purchase = static_cast<std::size_t>(buyTimes + later);
    return purchase < goods.DiscountRate.size() ? goods.DiscountRate[purchase] : 100;
}

int GoodsPrice::Limit() const {
    const int discounts = static_cast<int>(goods.DiscountRate.size());
    if (buyTimes >= discounts) return goods.BuyTimesLimit - buyTimes;
    // With the rates 50, 50, 80 and no purchase so far, count becomes 2 and stops before 80. It
    // never goes past the end of the list.
    int count = 1;
    while (buyTimes + count < discounts && Percent(count) == Percent()) ++count;
    return count;
}

std::int64_t GoodsPrice::Of(int count) const {
    std::int64_t sum = 0;
    for (int i = 0; i < count; ++i)
        sum += static_cast<std::int64_t>(static_cast<float>(Percent(i)) / 100 *
                                         static_cast<float>(goods.ConsumeItemCount));
    return sum;
}

int CoinsForOwned(const ShopGoods& outfit) {
    return outfit.ConsumeItemCount / 4;
}

}  // namespace Configs

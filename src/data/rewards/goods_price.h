// The price of goods that are cheaper for the first purchases.
#pragma once

#include <algorithm>
#include <cstdint>

namespace Configs {
struct ShopGoods;
}

struct GoodsPrice {
    GoodsPrice(const Configs::ShopGoods& goods, int bought = 0)
        : goods(goods), buyTimes(std::max(bought, 0)) {}

    const Configs::ShopGoods& goods;
    int buyTimes;  // purchases so far

    // Returns the price of a future purchase, in percent of the full price. 0 is the next purchase,
    // 1 the one after it.
    int Percent(int later = 0) const;
    // Returns how many can be bought at once, which are those with the same price as the next one.
    // Less than 1 if there is no limit, or if none are left.
    int Limit() const;
    std::int64_t Of(int count) const;
};

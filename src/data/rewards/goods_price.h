// What goods cost whose price changes from one purchase to the next: the first ones are cheaper.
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

    // Of the full price, for the purchase that comes so many after the next one.
    int Percent(int later = 0) const;
    // How many can be bought at once: those that are as cheap as the next one. Below 1 when there
    // is no limit, or nothing left.
    int Limit() const;
    std::int64_t Of(int count) const;
};

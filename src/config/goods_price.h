// Calculates the price of goods that are cheaper for the first purchases, and the value of outfits,
// for the client and the built-in server.
#pragma once

#include <algorithm>
#include <cstdint>

namespace Configs {

struct ShopGoods;

struct GoodsPrice {
    GoodsPrice(const ShopGoods& goods, int bought = 0)
        : goods(goods), buyTimes(std::max(bought, 0)) {}

    const ShopGoods& goods;
    int buyTimes;  // how often the player has bought these goods

    // Returns the price of a future purchase, in percent of the full price. `later` is 0 for the
    // next purchase, 1 for the one after it, and so on.
    int Percent(int later = 0) const;
    // Returns how many of these goods the player can buy before their price changes. If all
    // discounts are used, returns how many are left instead. This is 0 or less if there is no limit
    // (BuyTimesLimit is 0).
    int Limit() const;
    // Returns the sum of the next `count` prices. Each of them is rounded down.
    std::int64_t Of(int count) const;
};

// Returns how many coins replace an outfit that the player already owns: a quarter of its price.
int CoinsForOwned(const ShopGoods& outfit);

}  // namespace Configs

// The question before purchases that players would regret if they had tapped by mistake.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace Configs {
struct ShopGoods;
}

// Calls `buy`. If the goods cost diamonds, or if their shop doesn't offer them anew each day, first
// asks the player to confirm the purchase. The latter are rackets, clothes and gift bags, which
// cost the savings of weeks or are sold only once. `name` is the name of the goods in the question,
// by default the name and the number of the items.
void ConfirmPurchase(const Configs::ShopGoods& goods, int currencyId, std::int64_t price,
                     std::function<void()> buy, std::string name = {});

// Buys goods of the store at their current price, after the same question. `grid` is their number
// in the shop.
void BuyFromStore(int shopId, int grid, const std::string& name = {});

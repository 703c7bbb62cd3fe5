// The question before an expensive purchase, such as a racket or clothes.
#pragma once

#include <cstdint>
#include <functional>

namespace Configs {
struct ShopGoods;
}

// Asks the player to confirm a purchase at this price. Calls `buy` if they do.
void AskBeforeBuying(const Configs::ShopGoods& goods, int currencyId, std::int64_t price,
                     std::function<void()> buy);

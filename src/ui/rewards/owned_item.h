// Decides which item is selected on the pages where players open chests and ball bags.
#pragma once

#include <algorithm>
#include <span>

#include "data/items_data.h"
#include "data/player_datas.h"

// Returns `selected` if the player has this item, otherwise the first of the items that the player
// has. Returns `selected` too if the player has none of them.
inline int OwnedItem(std::span<const int> items, int selected) {
    const auto isOwned = [](int item) { return Datas().itemDatas->GetItemCount(item) > 0; };
    const auto owned = std::ranges::find_if(items, isOwned);
    return isOwned(selected) || owned == items.end() ? selected : *owned;
}

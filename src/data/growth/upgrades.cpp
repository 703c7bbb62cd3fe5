#include "data/growth/upgrades.h"

#include "data/items_data.h"
#include "data/player_datas.h"

bool Holds(int itemId, std::int64_t count) {
    return Datas().itemDatas->GetItemCount(itemId) >= count;
}

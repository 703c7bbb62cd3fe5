/*
 * Looks up an item's type and quality in the item table on each call; unknown IDs give 0.
 */
#include "data/rewards/reward_item.h"

#include "config/tables/item_conf.h"

int CommonAwardItem::type() const {
    const Configs::ItemConf* const item = ItemConfManager::Get(id);
    return item ? static_cast<int>(item->ItemType) : 0;
}

int CommonAwardItem::quality() const {
    const Configs::ItemConf* const item = ItemConfManager::Get(id);
    return item ? item->Quality : 0;
}

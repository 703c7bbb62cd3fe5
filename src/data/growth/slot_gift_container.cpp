/*
 * Counts the chosen gifts by item and adds up their experience.
 */
#include "data/growth/slot_gift_container.h"

#include "config/tables/item_conf.h"
#include "engine/tasks/log.h"

void SlotGiftContainer::Reduce(int id, int count) {
    // Taking away more than was chosen changes nothing and is only logged.
    if (GetItemCount(id) >= count)
        gifts[id] -= count;
    else
        engine::Log::Error("Coach", "物品不足: {}, {}", id, count);
}

int SlotGiftContainer::GetItemCount(int id) const {
    const auto found = gifts.find(id);
    return found == gifts.end() ? 0 : found->second;
}

std::int64_t SlotGiftContainer::GetExp() const {
    std::int64_t sum = 0;
    // Items without a row add nothing. 3 gifts of value 50 add 150.
    for (const auto& [id, count] : gifts)
        if (const Configs::ItemConf* const row = ItemConfManager::Get(id))
            sum += std::int64_t{count} * row->Value;
    return sum;
}

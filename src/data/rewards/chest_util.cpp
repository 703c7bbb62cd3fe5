/*
 * Answers questions about chests from the configuration tables and the player's current data,
 * without storing anything itself.
 */
#include "data/rewards/chest_util.h"

#include <algorithm>
#include <vector>

#include "config/tables/box.h"
#include "config/tables/box_points.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/chest_data.h"

std::int64_t ChestUtil::UnopenedChests() {
    std::int64_t count = 0;
    BoxManager::ForEach([&](const Configs::Box* box) {
        // A negative count is treated as 0, so it cannot reduce the total.
        count += std::max<std::int64_t>(Datas().itemDatas->GetItemCount(box->Id), 0);
    });
    return count;
}

const Configs::BoxPoints* ChestUtil::NextBox(int receivedNum) {
    std::vector<const Configs::BoxPoints*> once, cycle;
    BoxPointsManager::ForEach(
        [&](const Configs::BoxPoints* box) { (box->IsCycle == 0 ? once : cycle).push_back(box); });
    const auto received = static_cast<std::size_t>(receivedNum);
    if (received < once.size()) return once[received];
    // With 3 boxes in the first series, 2 in the second and 6 received, (6 - 3) % 2 = 1 selects
    // the second box of the cycle.
    return cycle.empty() ? nullptr : cycle[(received - once.size()) % cycle.size()];
}

bool ChestUtil::CanReceiveScoreChest() {
    const auto& chest = Datas().chestData->data;
    // Without chest data there is no next box, so the result is false.
    const Configs::BoxPoints* const next = chest ? NextBox(chest->score_box) : nullptr;
    return next && chest->score >= next->PointsNum;
}

#include "data/rewards/chest_util.h"

#include <vector>

#include "config/tables/box_points.h"
#include "data/player_datas.h"
#include "data/rewards/chest_data.h"

const Configs::BoxPoints* ChestUtil::NextBox(int receivedNum) {
    std::vector<const Configs::BoxPoints*> once, cycle;
    BoxPointsManager::ForEach(
        [&](const Configs::BoxPoints* box) { (box->IsCycle == 0 ? once : cycle).push_back(box); });
    const auto received = static_cast<std::size_t>(receivedNum);
    if (received < once.size()) return once[received];
    return cycle.empty() ? nullptr : cycle[(received - once.size()) % cycle.size()];
}

bool ChestUtil::CanReceiveScoreChest() {
    const auto& chest = Datas().chestData->data;
    const Configs::BoxPoints* const next = chest ? NextBox(chest->score_box) : nullptr;
    return next && chest->score >= next->PointsNum;
}

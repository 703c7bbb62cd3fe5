// The part of CoachsData that checks which upgrades are possible and which red dots to show.
#include <algorithm>

#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_slot.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "data/growth/coachs_data.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"

namespace {

bool IsUnlocked(int slotId) {
    const Configs::CoachSlot* const row = CoachSlotManager::Get(slotId);
    return row && Datas().userData->accountLevel >= row->UnlockLv;
}

// Returns by how much all gifts that the player owns would raise the progress towards the next
// level.
std::int64_t ProgressOfOwnedGifts() {
    std::int64_t sum = 0;
    for (const auto* gift : ItemConfManager::ManyByItemType(Configs::SysItemType::Likability))
        sum += gift->Value * Datas().itemDatas->GetItemCount(gift->Id);
    return sum;
}

}  // namespace

const CoachSlotData* CoachsData::OccupiedSlot(int slotId) const {
    const auto found = slotData.find(slotId);
    return found == slotData.end() || found->second.coachId == 0 ? nullptr : &found->second;
}

int CoachsData::StarOf(int coachId) const {
    const auto found = coachData.find(coachId);
    return found == coachData.end() ? 0 : found->second.star;
}

bool CoachsData::IsInSlot(int coachId) const {
    return std::ranges::any_of(
        slotData, [coachId](const auto& slot) { return slot.second.coachId == coachId; });
}

std::vector<int> CoachsData::FreeCoaches() const {
    std::vector<int> free;
    for (const auto& [coachId, coach] : coachData)
        if (!IsInSlot(coachId)) free.push_back(coachId);
    return free;
}

bool CoachsData::CanUse(int coachId, int slotId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    return slot ? slot->coachId != coachId : !IsInSlot(coachId);
}

bool CoachsData::CanSlotLvUp(int slotId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    if (!slot) return false;
    const int coach = slot->coachId, level = slot->coachLv;
    const auto* const current = CoachUpgrade1Manager::GetByCoachIdGrade(coach, level);
    const auto* const limit = RoleLvManager::Get(Datas().userData->accountLevel);
    return current && CoachUpgrade1Manager::GetByCoachIdGrade(coach, level + 1) && limit &&
           level + 1 <= limit->CoachMaxLv && PlayerHas(ItemConfManager::coinID, current->CoinNum) &&
           (current->MaterialId == 0 || PlayerHas(current->MaterialId, current->MaterialNum)) &&
           ProgressOfOwnedGifts() >= current->UpgradeProgress;
}

bool CoachsData::CanSlotTrainUp(int slotId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    const Configs::Coach* const coach = slot ? CoachManager::Get(slot->coachId) : nullptr;
    if (!coach) return false;
    const int level = slot->trainingLv;
    const auto* const current =
        CoachTrainUpgradeManager::GetByTrainIdTrainLv(coach->TrainId, level);
    return current && CoachTrainUpgradeManager::GetByTrainIdTrainLv(coach->TrainId, level + 1) &&
           CanPay(*current) && slot->coachLv >= current->CoachLv;
}

bool CoachsData::CanCoachSlotStarUp(int slotId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    return slot && CanCoachStarUp(slot->coachId);
}

bool CoachsData::CanCoachStarUp(int coachId) const {
    const auto found = coachData.find(coachId);
    if (found == coachData.end()) return false;
    const int star = found->second.star;
    const auto* const current = CoachAdvanceManager::GetByCoachIdQuality(coachId, star);
    return current && CoachAdvanceManager::GetByCoachIdQuality(coachId, star + 1) &&
           CanPay(*current);
}

bool CoachsData::GetSlotRedDot(int slotId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    if (!slot || !IsUnlocked(slotId)) return false;
    return std::ranges::any_of(FreeCoaches(), [&, star = StarOf(slot->coachId)](int coachId) {
        return StarOf(coachId) > star;
    });
}

bool CoachsData::GetSlotEmptyRedDot(int slotId) const {
    return slotData.contains(slotId) && !OccupiedSlot(slotId) && IsUnlocked(slotId) &&
           !FreeCoaches().empty();
}

bool CoachsData::GetCoachRedDot(int slotId) const {
    return CanSlotLvUp(slotId) ||
           (Datas().userData->IsOpenFunction(Configs::FunctionMark::FunctionMarkCoachTrain) &&
            CanSlotTrainUp(slotId)) ||
           CanCoachSlotStarUp(slotId);
}

bool CoachsData::GetCoachListItemRedDot(int slotId, int targetCoachId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    return slot && StarOf(slot->coachId) < StarOf(targetCoachId);
}

bool CoachsData::GetRedDot() const {
    return std::ranges::any_of(slotData, [&](const auto& entry) {
        const int id = entry.first;
        return GetSlotRedDot(id) || GetSlotEmptyRedDot(id) || GetCoachRedDot(id);
    });
}

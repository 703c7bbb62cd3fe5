// The part of CoachsData that checks which upgrades are possible and which red dots to show.
#include <algorithm>

#include "config/power_of.h"
#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_slot.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "data/growth/coach_attribute_collection.h"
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

// Return the row with the price of the next level, training or star. Null if there is none, or if
// it requires a higher level of the account or the coach.
const Configs::CoachUpgrade1* NextLevel(const CoachSlotData& slot) {
    const int level = slot.coachLv;
    const auto* const limit = RoleLvManager::Get(Datas().userData->accountLevel);
    const bool isAllowed = CoachUpgrade1Manager::GetByCoachIdGrade(slot.coachId, level + 1) &&
                           limit && level + 1 <= limit->CoachMaxLv;
    return isAllowed ? CoachUpgrade1Manager::GetByCoachIdGrade(slot.coachId, level) : nullptr;
}
const Configs::CoachTrainUpgrade* NextTraining(const CoachSlotData& slot) {
    const Configs::Coach* const coach = CoachManager::Get(slot.coachId);
    if (!coach) return nullptr;
    const int level = slot.trainingLv;
    const auto* const row = CoachTrainUpgradeManager::GetByTrainIdTrainLv(coach->TrainId, level);
    const bool isAllowed =
        row && CoachTrainUpgradeManager::GetByTrainIdTrainLv(coach->TrainId, level + 1) &&
        slot.coachLv >= row->CoachLv;
    return isAllowed ? row : nullptr;
}
const Configs::CoachAdvance* NextStar(int coachId, int star) {
    return CoachAdvanceManager::GetByCoachIdQuality(coachId, star + 1)
               ? CoachAdvanceManager::GetByCoachIdQuality(coachId, star)
               : nullptr;
}

// Returns the attributes that a coach in this slot gives the player.
std::map<int, int> AttributesOf(const CoachSlotData& slot, int star) {
    CoachAttributeCollection sum;
    sum.AddCoach(slot.coachId, slot.coachLv, star, slot.trainingLv);
    return sum.col;
}

// Adds up what several upgrades cost.
class Prices {
  public:
    // Returns false, and adds nothing, if the player can't pay for this upgrade too.
    template <class Row>
    bool Add(const Row& upgrade) {
        int progress = 0;
        return Add(upgrade, progress);
    }
    // The same if earlier gifts have raised the slot towards its next level. Takes from `progress`
    // what this level needs.
    template <class Row>
    bool Add(const Row& upgrade, int& progress) {
        Prices sum = *this;
        int saved = 0;
        sum.items_[ItemConfManager::coinID] += upgrade.CoinNum;
        if (upgrade.MaterialId != 0) sum.items_[upgrade.MaterialId] += upgrade.MaterialNum;
        if constexpr (requires { upgrade.UpgradeProgress; }) {
            saved = std::min(progress, upgrade.UpgradeProgress);
            sum.gifts_ += upgrade.UpgradeProgress - saved;
        }
        const auto isOwned = [](const auto& item) { return PlayerHas(item.first, item.second); };
        if (ProgressOfOwnedGifts() < sum.gifts_ || !std::ranges::all_of(sum.items_, isOwned))
            return false;
        progress -= saved;
        *this = sum;
        return true;
    }

  private:
    std::map<int, std::int64_t> items_;  // numbers of items, by item ID
    std::int64_t gifts_ = 0;             // the progress that gifts must bring
};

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
    const auto* const next = slot ? NextLevel(*slot) : nullptr;
    return next && Prices().Add(*next);
}

bool CoachsData::CanSlotTrainUp(int slotId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    const auto* const next = slot ? NextTraining(*slot) : nullptr;
    return next && CanPay(*next);
}

bool CoachsData::CanTrainNow(int slotId) const {
    return Datas().userData->IsOpenFunction(Configs::FunctionMark::FunctionMarkCoachTrain) &&
           CanSlotTrainUp(slotId);
}

bool CoachsData::CanCoachSlotStarUp(int slotId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    return slot && CanCoachStarUp(slot->coachId);
}

bool CoachsData::CanCoachStarUp(int coachId) const {
    const auto* const next = NextStar(coachId, StarOf(coachId));
    return next && CanPay(*next);
}

bool CoachsData::IsBetterInSlot(int coachId, const CoachSlotData& slot) const {
    const int star = StarOf(slot.coachId), newStar = StarOf(coachId);
    CoachSlotData changed = slot;  // keeps its level and training
    changed.coachId = coachId;
    return newStar > star && Configs::PowerOf(AttributesOf(changed, newStar)) >=
                                 Configs::PowerOf(AttributesOf(slot, star));
}

bool CoachsData::GetSlotRedDot(int slotId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    return slot && IsUnlocked(slotId) && std::ranges::any_of(FreeCoaches(), [&](int coachId) {
               return IsBetterInSlot(coachId, *slot);
           });
}

bool CoachsData::GetSlotEmptyRedDot(int slotId) const {
    return slotData.contains(slotId) && !OccupiedSlot(slotId) && IsUnlocked(slotId) &&
           !FreeCoaches().empty();
}

bool CoachsData::GetCoachRedDot(int slotId) const {
    return CanSlotLvUp(slotId) || CanTrainNow(slotId) || CanCoachSlotStarUp(slotId);
}

bool CoachsData::GetCoachListItemRedDot(int slotId, int targetCoachId) const {
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    return slot && IsBetterInSlot(targetCoachId, *slot);
}

bool CoachsData::GetRedDot() const {
    return std::ranges::any_of(slotData, [&](const auto& entry) {
        const int id = entry.first;
        return GetSlotRedDot(id) || GetSlotEmptyRedDot(id) || GetCoachRedDot(id);
    });
}

// Returns what the player gets for all upgrades of this kind that they can pay for now. `next`
// returns the row with the price of a slot's next level.
template <class Next>
static AffordableGain AffordableUpgrades(const std::map<int, CoachSlotData>& slots,
                                         int CoachSlotData::*level, Next next) {
    Prices prices;
    AffordableGain gain;
    for (const auto& [id, slot] : slots) {
        CoachSlotData after = slot;  // with all levels that the player can buy
        for (const auto* row = next(after); row && prices.Add(*row, after.coachLvExp);
             row = next(after))
            ++(after.*level);
        gain.Add(after.*level - slot.*level, AttributesOf(slot, 0), AttributesOf(after, 0));
    }
    return gain;
}

AffordableGain CoachsData::AffordableLevels(bool byBreakthrough) const {
    return AffordableUpgrades(
        slotData, &CoachSlotData::coachLv, [byBreakthrough](const CoachSlotData& slot) {
            const auto* const next = NextLevel(slot);
            return next && (next->MaterialId != 0) == byBreakthrough ? next : nullptr;
        });
}

AffordableGain CoachsData::AffordableTraining() const {
    return AffordableUpgrades(slotData, &CoachSlotData::trainingLv, NextTraining);
}

AffordableGain CoachsData::AffordableStars() const {
    Prices prices;
    AffordableGain gain;
    for (const auto& [id, slot] : slotData) {
        const int owned = StarOf(slot.coachId);
        int star = owned;
        while (const auto* const row = NextStar(slot.coachId, star)) {
            if (!prices.Add(*row)) break;
            ++star;
        }
        gain.Add(star - owned, AttributesOf(slot, owned), AttributesOf(slot, star));
    }
    return gain;
}

AffordableGain CoachsData::GainByUsing(int coachId, bool inEmptySlot) const {
    AffordableGain best;
    if (IsInSlot(coachId)) return best;
    for (const auto& [id, slot] : slotData) {
        if ((slot.coachId == 0) != inEmptySlot || !IsUnlocked(id) || !IsBetterInSlot(coachId, slot))
            continue;
        CoachSlotData changed = slot;
        changed.coachId = coachId;
        AffordableGain gain;
        gain.Add(1, AttributesOf(slot, StarOf(slot.coachId)),
                 AttributesOf(changed, StarOf(coachId)));
        if (gain.power > best.power) best = gain;
    }
    return best;
}

#include "ui/growth/coach/slot_coach.h"

#include "config/tables/coach_train_upgrade.h"
#include "data/player_datas.h"

SlotCoach::SlotCoach(int slotId) {
    const CoachsData& data = *Datas().coachData;
    const CoachSlotData* const taken = data.OccupiedSlot(slotId);
    const auto found = data.coachData.find(taken ? taken->coachId : 0);
    if (found == data.coachData.end()) return;
    slot = taken;
    coach = &found->second;
    row = CoachManager::Get(coach->id);
}

void AddAttributes(CoachAttributeCollection& sum, int coachId, int level, int trainingLevel) {
    const auto coach = Datas().coachData->coachData.find(coachId);
    const Configs::Coach* const row = CoachManager::Get(coachId);
    if (!row || coach == Datas().coachData->coachData.end()) return;
    if (const auto* atLevel = CoachUpgrade1Manager::GetByCoachIdGrade(coachId, level))
        sum.AddLvConf(*atLevel);
    if (const auto* atStar = CoachAdvanceManager::GetByCoachIdQuality(coachId, coach->second.star))
        sum.AddStarConf(*atStar);
    if (const auto* trained =
            CoachTrainUpgradeManager::GetByTrainIdTrainLv(row->TrainId, trainingLevel))
        sum.AddVals(trained->AttributeType, trained->AttributeNum);
}

CoachAttributeCollection AttributesOfAll() {
    CoachAttributeCollection sum;
    for (const auto& [id, slot] : Datas().coachData->slotData)
        if (slot.coachId != 0) AddAttributes(sum, slot.coachId, slot.coachLv, slot.trainingLv);
    return sum;
}

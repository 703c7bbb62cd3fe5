/*
 * Joins the player's slot data, the owned coaches and the config table, all through Datas(). The
 * pointers in a SlotCoach refer to that data and own nothing, so look the slot up again instead of
 * keeping the object.
 */
#include "ui/growth/coach/slot_coach.h"

#include "data/player_datas.h"

SlotCoach::SlotCoach(int slotId) {
    const CoachsData& data = *Datas().coachData;
    const CoachSlotData* const taken = data.OccupiedSlot(slotId);
    // A free slot searches for coach 0. If nothing is found, all three pointers stay null.
    const auto found = data.coachData.find(taken ? taken->coachId : 0);
    if (found == data.coachData.end()) return;
    slot = taken;
    coach = &found->second;
    // Set last and tested by operator bool, so true means that slot and coach are set too.
    row = CoachManager::Get(coach->id);
}

void AddAttributes(CoachAttributeCollection& sum, int coachId, int level, int trainingLevel) {
    const auto& owned = Datas().coachData->coachData;
    // A coach whom the player does not own adds nothing.
    if (const auto coach = owned.find(coachId); coach != owned.end())
        sum.AddCoach(coachId, level, coach->second.star, trainingLevel);
}

CoachAttributeCollection AttributesOfAll() {
    CoachAttributeCollection sum;
    for (const auto& [id, slot] : Datas().coachData->slotData)
        if (slot.coachId != 0) AddAttributes(sum, slot.coachId, slot.coachLv, slot.trainingLv);
    return sum;
}

// Finds the coach in a slot, and adds up the attributes that coaches give. Each slot of the coach
// page can hold one coach, who makes the player's character stronger. The level and the training
// belong to the slot, so that a new coach in the slot continues with them. The stars belong to the
// coach.
#pragma once

#include "config/tables/coach.h"
#include "config/tables/enums.h"
#include "data/growth/coach_attribute_collection.h"
#include "data/growth/coachs_data.h"

// The attributes whose sums the coach page shows.
constexpr int Power = static_cast<int>(Configs::Attribute::AttributePower),
              Endurance = static_cast<int>(Configs::Attribute::AttributeEndurance),
              Stamina = static_cast<int>(Configs::Attribute::AttributeStamina);

struct SlotCoach {
    const CoachSlotData* slot = nullptr;
    const CoachData* coach = nullptr;
    const Configs::Coach* row = nullptr;

    explicit SlotCoach(int slotId);
    explicit operator bool() const { return row; }  // false: the slot is empty
};

// Adds to `sum` the attributes that a coach gives in a slot. `level` and `trainingLevel` belong to
// the slot.
void AddAttributes(CoachAttributeCollection& sum, int coachId, int level, int trainingLevel);
CoachAttributeCollection AttributesOfAll();

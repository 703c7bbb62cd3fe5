// A coach in his slot, and what coaches give. Levels and training belong to the slot, stars to him.
#pragma once

#include "config/tables/coach.h"
#include "config/tables/enums.h"
#include "data/growth/coach_attribute_collection.h"
#include "data/growth/coachs_data.h"

CoachsData& Coaches();

// The attributes that the coaches' page sums up.
constexpr int Power = static_cast<int>(Configs::Attribute::AttributePower),
              Endurance = static_cast<int>(Configs::Attribute::AttributeEndurance),
              Stamina = static_cast<int>(Configs::Attribute::AttributeStamina);

struct SlotCoach {
    const Share::CoachSlotData* slot = nullptr;
    const Share::CoachData* coach = nullptr;
    const Configs::Coach* row = nullptr;

    explicit SlotCoach(int slotId);
    explicit operator bool() const { return row; }  // else nobody stands there
};

// What that coach gives at his stars, in a slot of these levels.
void AddAttributes(CoachAttributeCollection& sum, int coachId, int level, int trainingLevel);
CoachAttributeCollection AttributesOfAll();

// Calculates how much the level and the stars of a piece of equipment add to an attribute.
#pragma once

#include "config/tables/equip_upgrade_1.h"
#include "config/tables/equip_upstar_1.h"

// Stars only add to power, crit, crit damage, accuracy and repel. Returns 0 for other attributes.
inline int StarBonus(const Configs::EquipUpstar1& row, Configs::Attribute attribute) {
    using enum Configs::Attribute;
    switch (attribute) {
        case AttributePower:
            return row.Power;
        case AttributeCrit:
            return row.Crit;
        case AttributeEdmg:
            return row.Edmg;
        case AttributeAccuracy:
            return row.Accuracy;
        case AttributeRepel:
            return row.Repel;
        default:
            return 0;
    }
}

inline int EquipBonus(const Configs::EquipUpgrade1& level, const Configs::EquipUpstar1& star,
                      Configs::Attribute attribute) {
    return level.GetAttributeValue(attribute) + StarBonus(star, attribute);
}

// What equipment adds to an attribute: by its level, and by its stars.
#pragma once

#include "config/tables/equip_upgrade_1.h"
#include "config/tables/equip_upstar_1.h"

// Stars add to power, crit, crit damage, accuracy and repel; the rest is 0.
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

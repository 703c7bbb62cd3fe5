/*
 * Pairs two parallel lists of a row into AttributeMap, from which values are then read, with 0 for
 * a missing type.
 */
#include "config/tables/equip_upgrade_1.h"

namespace Configs {

bool EquipUpgrade1::LoadAfter() {
    if (AttributeNum.size() < AttributeType.size()) return false;
    // If a type is repeated, its last number wins. Surplus numbers are ignored.
    for (std::size_t i = 0; i < AttributeType.size(); ++i)
        AttributeMap[AttributeType[i]] = AttributeNum[i];
    return true;
}

int EquipUpgrade1::GetAttributeValue(int type) const {
    const auto found = AttributeMap.find(type);
    return found == AttributeMap.end() ? 0 : found->second;
}

int EquipUpgrade1::GetAttributeValue(Attribute type) const {
    return GetAttributeValue(static_cast<int>(type));
}

}  // namespace Configs

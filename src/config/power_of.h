// Calculates the power that the game shows to players.
#pragma once

#include "config/tables/enums.h"

namespace Configs {

// Returns the sum of all attributes, but with only a tenth of the stamina. The keys of the map are
// numbers of the enumeration Attribute.
template <class Map>
float PowerOf(const Map& attributes) {
    float power = 0;
    for (const auto& [attribute, value] : attributes)
        power += attribute == static_cast<int>(Attribute::AttributeStamina) ? value / 10 : value;
    return power;
}

}  // namespace Configs

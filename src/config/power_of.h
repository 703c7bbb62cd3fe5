// Calculates the power that the game shows to players.
#pragma once

#include "config/tables/enums.h"

namespace Configs {

// Returns the sum of all attributes, but with only a tenth of the stamina. The keys of the map are
// numbers of the enumeration Attribute.
template <class Map>
float PowerOf(const Map& attributes) {
    float power = 0;
    for (const auto& [attribute, value] : attributes) {
        const auto points = static_cast<float>(value);
        power += attribute == static_cast<int>(Attribute::AttributeStamina) ? points / 10 : points;
    }
    return power;
}

// Returns the part of the power that decides how soon the player is exhausted: endurance and
// stamina.
template <class Map>
float StaminaPowerOf(Map attributes) {
    std::erase_if(attributes, [](const auto& entry) {
        return entry.first != static_cast<int>(Attribute::AttributeStamina) &&
               entry.first != static_cast<int>(Attribute::AttributeEndurance);
    });
    return PowerOf(attributes);
}

}  // namespace Configs

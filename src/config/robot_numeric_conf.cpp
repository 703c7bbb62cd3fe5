/*
 * Gathers the separate attribute columns of a row into a map with the keys that PowerOf() expects,
 * and passes it on to get the power.
 */
#include "config/tables/robot_numeric_conf.h"

#include "config/power_of.h"

namespace Configs {

std::unordered_map<int, float> RobotNumericConf::Attributes() const {
    using enum Attribute;
    std::unordered_map<int, float> attributes;
    // Only the first element names std::pair, which determines the type of the whole list. The
    // other values are converted to the type of Strength.
    for (const auto& [attribute, value] : {std::pair(AttributePower, Strength),
                                           {AttributeStamina, PhysicalStrength},
                                           {AttributeEndurance, Endurance},
                                           {AttributeMove, Speed},
                                           {AttributeReaction, Reaction},
                                           {AttributeHighBall, HighBallTechnique},
                                           {AttributeDropBall, DropBallTechnique},
                                           {AttributeSmashBall, SmashBallTechnique},
                                           {AttributeAerialSmashBall, AerialSmashBallTechnique},
                                           {AttributeRecover, Recover}})
        attributes[static_cast<int>(attribute)] = static_cast<float>(value);
    return attributes;
}

// Builds a new map on each call. PhysicalStrength is entered as stamina, so a value of 50 adds
// only 5.
float RobotNumericConf::Power() const {
    return PowerOf(Attributes());
}

}  // namespace Configs

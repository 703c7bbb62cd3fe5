// The columns of tools/dev/difficulty.csv, which contains how strong players are when they meet the
// opponent of each level. `./dev newcomers --attributes` measures it, `./dev difficulty` and others
// read it.
#pragma once

#include <string_view>
#include <utility>

#include "config/tables/enums.h"

namespace dev {

constexpr std::pair<std::string_view, Configs::Attribute> AttributeColumns[] = {
    {"Power", Configs::Attribute::AttributePower},
    {"Endurance", Configs::Attribute::AttributeEndurance},
    {"Stamina", Configs::Attribute::AttributeStamina},
    {"Move", Configs::Attribute::AttributeMove},
    {"Reaction", Configs::Attribute::AttributeReaction},
    {"Repel", Configs::Attribute::AttributeRepel},
    {"HighBall", Configs::Attribute::AttributeHighBall},
    {"DropBall", Configs::Attribute::AttributeDropBall},
    {"SmashBall", Configs::Attribute::AttributeSmashBall}};
// The last column contains the IDs of the player's skills, also those of drinks, with spaces
// between them.
constexpr std::string_view SkillsColumn = "Skills";

}  // namespace dev

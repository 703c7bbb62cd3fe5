// The columns of tools/dev/difficulty.csv, which contains how strong players are when they win each
// level. `./dev economy --attributes` measures it, `./dev difficulty` reads it.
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

}  // namespace dev

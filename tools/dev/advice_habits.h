// What the game's texts advise players to do, as habits of simulated players. Subcommands let
// players follow this advice, and measure whether it helps.
#pragma once

#include <string_view>
#include <vector>

#include "headless/auto_player.h"

namespace dev {

struct Advice {
    std::vector<std::string_view> phrases;  // a text with one of them gives this advice
    Habits followers;
    Habits others;  // players who do the opposite, or don't care
};

// Returns what a text advises, or null. If it gives several pieces of advice, the first one in the
// list counts.
const Advice* AdviceIn(std::string_view text);

}  // namespace dev

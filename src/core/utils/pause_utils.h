// Pauses the match, or the match and the game time.
//
//   pause_ = PauseUtils::PauseMatchAndTime();  // until pause_ is destroyed
#pragma once

#include <array>

#include "engine/tasks/life.h"

struct PauseUtils {
    using Pause = std::array<engine::Subscription, 2>;

    // PauseMatch() stops only the logic of the match. PauseMatchAndTime() stops the whole game.
    static engine::Subscription PauseMatch();
    [[nodiscard]] static Pause PauseMatchAndTime();

    static int PauseCount();
    static int RealtimePauseCount();
    // Ends all pauses.
    static void Reset();
};

// Pauses the match and the game time.
//
//   pause_ = PauseUtils::PauseMatchAndTime();  // pauses until pause_ is destroyed
#pragma once

#include <array>

#include "engine/tasks/life.h"

struct PauseUtils {
    using Pause = std::array<engine::Subscription, 2>;

    // Stops the match and everything that uses game time, such as animations.
    [[nodiscard]] static Pause PauseMatchAndTime();

    static int PauseCount();
    static int RealtimePauseCount();
    // Ends all pauses.
    static void Reset();
};

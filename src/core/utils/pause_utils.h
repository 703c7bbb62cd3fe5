// Pauses the match and the game time.
//
//   pause_ = PauseUtils::PauseMatchAndTime();  // pauses until pause_ is destroyed
#pragma once

#include "engine/tasks/life.h"

struct PauseUtils {
    using Pause = engine::Subscription;

    // Stops the match and everything that uses game time, such as animations.
    [[nodiscard]] static Pause PauseMatchAndTime();

    // Both return the number of pauses. The match and the game time always stop together.
    static int PauseCount();
    static int RealtimePauseCount() { return PauseCount(); }
    // Ends all pauses.
    static void Reset();
};

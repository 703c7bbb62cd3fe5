// Who holds the match, and who holds time itself.
//
//   pause_ = PauseUtils::PauseMatchAndTime();  // for as long as this panel keeps it
#pragma once

#include <array>

#include "engine/tasks/life.h"

struct PauseUtils {
    using Pause = std::array<engine::Subscription, 2>;

    // The match's logic stands still; with the second, the whole game does.
    static engine::Subscription PauseMatch();
    [[nodiscard]] static Pause PauseMatchAndTime();

    static int PauseCount();
    static int RealtimePauseCount();
    // Everything runs again, whoever still holds it.
    static void Reset();
};

// Postpones actions that would disturb a match. Matches need no network, so messages about the
// network can wait until the match is over.
//
//   AfterMatch::Do([] { ... });  // immediately, or after the running match
#pragma once

#include <functional>

#include "engine/tasks/life.h"

struct AfterMatch {
    // Returns true from the start of a match until its result is shown.
    static bool IsPlaying();
    static void Do(std::function<void()> action);
    // Called when a match begins, to close open messages.
    static engine::Signal<>& OnMatchStart();

    static void Tick();
    static void Forget();  // drops postponed actions, at a logout
};

// What must not disturb a match waits until it is over: matches need no network, so whatever there
// is to say about it can be said later.
//
//   AfterMatch::Do([] { ... });  // at once, unless a match runs
#pragma once

#include <functional>

#include "engine/tasks/life.h"

struct AfterMatch {
    // From the first moment to the result.
    static bool IsPlaying();
    static void Do(std::function<void()> action);
    // When a match begins: what is open may have to go.
    static engine::Signal<>& Begins();

    static void Tick();
    static void Forget();  // with the player
};

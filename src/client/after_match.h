// Postpones actions that would disturb a match until the match is over. For example, messages about
// the network can wait, because a match needs no connection:
//
//   AfterMatch::Do([] { ... });  // immediately, or after the running match
#pragma once

#include <functional>

#include "engine/tasks/life.h"

struct AfterMatch {
    // Returns true from the start of a match until its result is shown.
    static bool IsPlaying();
    static void Do(std::function<void()> action);
    // Returns the signal for the start of a match. Its listeners close their open messages.
    static engine::Signal<>& OnMatchStart();

    static void Tick();   // called in each frame
    static void Clear();  // called at a logout; deletes the postponed actions
};

// Postpones actions that would disturb a match until the match is over. For example, messages about
// the network can wait, because a match needs no connection:
//
//   AfterMatch::Do("logout", [] { ... });  // immediately, or after the running match
#pragma once

#include <functional>
#include <string_view>

#include "engine/tasks/life.h"

struct AfterMatch {
    // Returns true from the start of a match until its result is shown.
    static bool IsPlaying();
    // Runs an action immediately or after the match. Replaces a postponed action with the same
    // name, because its cause, such as a lost connection, may occur several times during a match.
    static void Do(std::string_view name, std::function<void()> action);
    // Returns the signal for the start of a match. Its listeners close their open messages.
    static engine::Signal<>& OnMatchStart();

    static void Tick();   // called in each frame
    static void Clear();  // called at a logout; deletes the postponed actions
};

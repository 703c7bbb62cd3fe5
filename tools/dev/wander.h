// A finger without a plan in the whole game: finds where it sticks.
#pragma once

#include <string>

namespace dev {

struct WanderOptions {
    std::string picture;  // of the place where nothing goes on any more
    double hours = 1;     // of the game's own time
    int seed = 1;         // another way
    int level = 1;        // where new players begin
    // The server lies in all that it says, and panels come and go by themselves: whoever gets stuck
    // then logs in anew.
    bool lies = false;
};

// The link is dropped, requests are refused and delayed now and then. Prints what it met; not 0
// when it got stuck.
int Wander(const WanderOptions& options);

}  // namespace dev

// Plays the whole game with random taps, to find out where it gets stuck.
#pragma once

#include <string>

namespace dev {

struct MonkeyOptions {
    std::string picture;  // file for a screenshot of the place where the game got stuck
    double hours = 1;     // of game time
    int seed = 1;         // of the random taps
    int level = 1;        // the level at which new players start
    // The server puts random values into its messages, and random panels open and close. If the
    // game gets stuck in this mode, the player logs in again.
    bool lies = false;
};

// Now and then, the connection is cut and requests fail or are delayed. Prints statistics and
// errors. Returns nonzero if the game got stuck.
int RunMonkeyTest(const MonkeyOptions& options);

}  // namespace dev

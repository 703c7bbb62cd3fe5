// Why the player loses a point. A sign on the court names each mistake when the point is lost.
// After a defeat, the score board names the one that has lost most points, in the same words. Of
// two mistakes that have lost as many, the first one in this list counts, so that players first
// read what they can do better with the stamina that they have. Chance must stay the last value,
// because arrays with one element for each value end there.
#pragma once

enum class LostBy {
    Nothing,
    Serve,          // a serve into the net or out of its box
    NoSwipe,        // no swipe at a shuttle that landed inside
    Late,           // a swipe when the shuttle was already too low
    Early,          // a clear or drop swiped long before the shuttle would have landed
    EarlySmash,     // a smash swiped before the smash ring lit up
    LowSmash,       // a smash swiped at a shuttle that never flew high enough for one
    MissedSmash,    // a clear or drop where only smashes count, or too early where one was better
    Aside,          // a shot aimed at a side line
    Long,           // a shot over the back line, because the swipe was too long
    SlightlyEarly,  // an almost good clear or drop, which would have been good a moment later
    Exhausted,      // a bad hit in good time, because the player had no stamina left
    Chance,         // a good hit that has flown out or into the net; no mistake
};

// The boxes that the player receives for the points from opened chests. Each box of the first
// series comes once, then the boxes of the second series repeat forever.
#pragma once

namespace Configs {
struct BoxPoints;
}

struct ChestUtil {
    // Returns the next box after this many received ones, or null if there is none in the table.
    static const Configs::BoxPoints* NextBox(int receivedNum);
    static bool CanReceiveScoreChest();
};

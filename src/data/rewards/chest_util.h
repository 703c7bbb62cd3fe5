// Opening chests gives points, and the player receives a special box for a certain number of
// points. Each box of the first series comes once; after that, the boxes of the second series
// repeat forever.
#pragma once

#include <cstdint>

namespace Configs {
struct BoxPoints;
}

struct ChestUtil {
    static std::int64_t UnopenedChests();
    // Returns the box that the player receives next, or null if the table contains none.
    // `receivedNum` is the number of boxes received so far.
    static const Configs::BoxPoints* NextBox(int receivedNum);
    static bool CanReceiveScoreChest();
};

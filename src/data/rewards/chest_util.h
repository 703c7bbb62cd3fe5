// The points that opened chests bring, and the boxes that they fill: first each of a row once, then
// some of them again and again.
#pragma once

namespace Configs {
struct BoxPoints;
}

struct ChestUtil {
    // Of the box after so many received ones; null without a table.
    static const Configs::BoxPoints* NextBox(int receivedNum);
    static bool CanReceiveScoreChest();
};

// Draws how long a swipe lasts, for robots and simulated players.
#pragma once

#include <algorithm>

#include "match/fix/fix64_random.h"
#include "match/records/shot_type.h"

inline SwipeTimeType DrawSwipeTime(Fix64Random& random) {
    // In rare cases, NextInRange() returns its upper limit, which is no SwipeTimeType.
    const int drawn = static_cast<int>(random.NextInRange(1, 4));
    return static_cast<SwipeTimeType>(std::min(drawn, static_cast<int>(SwipeTimeType::Long)));
}

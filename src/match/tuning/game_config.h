// The few match settings that are fixed in the code: the length of a logic frame and of the pause
// after a point.
#pragma once

#include "match/fix/fix64.h"

struct GameConfig {
    Fix64 gameLogicInterval = Fix64(0.02f);  // seconds
    Fix64 waiteFrame = 120;                  // logic frames after a point

    static const GameConfig& GetInstance() {
        static constexpr GameConfig instance;
        return instance;
    }
};

// Settings that are not in any document: the length of a logic frame and of the pauses.
#pragma once

#include "match/fix/fix64.h"

struct GameConfig {
    Fix64 gameLogicInterval = Fix64(0.02f);  // seconds
    Fix64 waiteFrame = 120;                  // logic frames

    static const GameConfig& GetInstance() {
        static constexpr GameConfig instance;
        return instance;
    }
};

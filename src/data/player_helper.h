// Short questions about the player.
#pragma once

#include <string>

struct PlayerHelper {
    static bool IsPlayerFemaleSex();
    static std::string GetLevelName(int lv);  // of the first, when there is no such level
};

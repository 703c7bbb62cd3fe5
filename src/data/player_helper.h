// Short questions about the player.
#pragma once

struct PlayerHelper {
    static bool IsPlayerFemaleSex();
};

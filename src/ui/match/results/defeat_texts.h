// What players read after a defeat: why they have lost most points, and what helps. The result
// panels of all modes and the map of the levels use the same words.
#pragma once

#include "match/rally/game_statistics.h"

struct DefeatTexts {
    const char* mistake = "";  // continues "输在" and "差在"
    const char* advice = "";
};

// Returns whether there is an account level above the player's.
bool CanLevelUp();

// Returns how the player can get stronger now.
const char* WayToGetStronger();

// Both texts are empty for LostBy::Nothing.
// wayToWin: how to play against this opponent, as BattleLvData::WayToWin() returns it; null if the
// game doesn't know it. This helps more than a little more power or better timing.
DefeatTexts DefeatTextsFor(LostBy reason, const char* wayToGetStronger,
                           const char* wayToWin = nullptr);

// What players read after a defeat: why they have lost most points, and what helps. The result
// panels of all modes and the map of the levels use the same words.
#pragma once

#include <string>

#include "match/rally/game_statistics.h"

struct DefeatTexts {
    const char* mistake = "";  // continues "输在" and "差在"
    std::string advice;
};

// Returns the most useful upgrade that the player can pay for now, or how to earn the next one.
std::string WayToGetStronger();

// Both texts are empty for LostBy::Nothing.
// wayToWin: what the player should change against this opponent, as BattleLvData::WayToWin()
// returns it; null if the game doesn't know it. This helps more than a little more power or better
// timing.
DefeatTexts DefeatTextsFor(LostBy reason, const std::string& wayToGetStronger,
                           const char* wayToWin = nullptr);

// What players read after a defeat: the mistake that has lost most points, how to avoid it, and how
// to get stronger. The result panels of all modes and the map of the levels use the same texts.
#pragma once

#include <string>

#include "match/records/lost_by.h"

struct DefeatTexts {
    const char* mistake = "";  // as the sign on the court says it; continues "输在" and "差在"
    const char* detail = "";   // what follows from the mistake; may be empty
    std::string advice;        // how to play; empty if the player only needs to get stronger
    std::string errand;        // how to get stronger; empty if the player is strong enough

    // Returns the mistake and the detail in one line, which begins with this text.
    std::string Reason(const char* beginning) const;
    // Returns what helps most. Empty if there is nothing to read.
    const std::string& MainAdvice() const { return advice.empty() ? errand : advice; }
};

// Returns the texts for this reason. All are empty for LostBy::Nothing. `errand` is what
// Errand::Text() returns, or empty if the player is strong enough. `wayToWin` is what
// BattleLvData::WayToWin() returns, or null outside the levels.
DefeatTexts DefeatTextsFor(LostBy reason, std::string errand = "", const char* wayToWin = nullptr);
// Returns the texts for the last level. Empty if the player has won it.
DefeatTexts DefeatTextsInLevel();
// Returns the texts for a duel or challenge against the last opponent.
DefeatTexts DefeatTextsInMatch(LostBy reason);

// What players read after a defeat: why they have lost most points, and what helps. The result
// panels of all modes and the map of the levels use the same words.
#pragma once

#include <string>

#include "match/rally/game_statistics.h"

struct DefeatTexts {
    const char* mistake = "";  // continues "输在" and "差在"
    std::string detail;        // how to avoid the mistake, or why it happens; may be empty
    std::string advice;        // what helps most

    // Returns the mistake and the detail in one line, which begins with this text.
    std::string Reason(const char* beginning) const;
};

// Returns how the player can get stronger now: by better equipment or a coach that they own but
// don't use, otherwise by the upgrade that adds most power, of those that they can pay for. Empty
// if all together add less than 1 %.
std::string AffordableUpgrade();

// All texts are empty for LostBy::Nothing.
// upgrade: as AffordableUpgrade() returns it.
// isTooWeak: whether the player has less power than the opponent asks for. They should then buy the
// upgrade, whatever their mistake was, and also read how to avoid the mistake.
// wayToWin: what the player should change against this opponent, as BattleLvData::WayToWin()
// returns it; null if the game doesn't know it. This helps more than better timing.
DefeatTexts DefeatTextsFor(LostBy reason, const std::string& upgrade, bool isTooWeak = false,
                           const char* wayToWin = nullptr);
// Returns the texts for the last level. Empty if the player has won it.
DefeatTexts DefeatTextsInLevel();
// Returns the texts for a duel or challenge against the last opponent.
DefeatTexts DefeatTextsInMatch(LostBy reason);

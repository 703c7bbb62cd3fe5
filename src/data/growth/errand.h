// An upgrade that the game recommends after a defeat. It stays the same until the player has done
// it, also if another upgrade becomes possible that helps more.
//
//   Errand errand = Errand::Choose();   // after the defeat
//   label.text = errand.Text();         // whenever the page opens: "去装备页，锻炼2次"
#pragma once

#include <string>

struct ErrandKind;

class Errand {
  public:
    Errand() = default;  // nothing to do

    // Returns what helps the player most now. First comes what costs nothing: better equipment or a
    // coach that the player owns but doesn't use, then chests. Then comes the upgrade that adds
    // most power, with all levels that the player can pay for. What adds less than 1 % of the
    // player's power comes after letters to coaches, and old levels come last. For players who lose
    // without stamina, what gives neither endurance nor stamina comes after the letters, too.
    // After chests, Text() names the next errand. An upgrade can follow if that costs nothing, too.
    // After coaches and old levels, it names the upgrade that they have made possible. Once the
    // player has bought an upgrade, it sends them neither to coaches nor to old levels.
    static Errand Choose(bool isExhausted = false);
    // Returns the text of an errand that the player reads only once before the next match. Upgrades
    // that add at least 1 % then come before chests, because nothing names them afterwards.
    static std::string TextForNextMatch(bool isExhausted);

    // Returns where to go and what to tap there. Empty if there is nothing to do, if the player has
    // done it, or while they can't pay for it.
    std::string Text();

  private:
    static constexpr int MostLevels = 9;  // the text has no room for two digits

    explicit Errand(const ErrandKind& kind, int id = 0);
    static Errand Choose(bool isExhausted, bool isReadOnce);
    // Returns how much power the errand adds. 0 if the player is exhausted, and the errand gives
    // neither endurance nor stamina.
    float Power(bool isExhausted) const;

    const ErrandKind* kind_ = nullptr;
    int id_ = 0;    // the equipment or coach that the player should use; 0: none
    int goal_ = 0;  // the errand is done when ErrandKind::done() has reached this number
    bool isExhausted_ = false;  // what Choose() was called with, to choose again
};

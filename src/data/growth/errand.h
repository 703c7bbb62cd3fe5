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

    // Returns the upgrade that helps the player most now. First comes what costs nothing: better
    // equipment or a coach that the player owns but doesn't use. Then comes the upgrade that adds
    // most power, with all levels that the player can pay for. If nothing adds at least 1 % of the
    // player's power, they should open their chests, then recruit coaches. Players without chests
    // and letters to coaches get what adds less, or should repeat old levels if nothing at all is
    // possible. As soon as this makes an upgrade possible, Text() replaces the errand by it, unless
    // the player has already bought one. Players who lose without stamina first get what gives them
    // endurance or stamina, and anything else only if that adds less than 1 %.
    static Errand Choose(bool isExhausted = false);

    // Returns where to go and what to tap there. Empty if there is nothing to do, if the player has
    // done it, or while they can't pay for it.
    std::string Text();

  private:
    static constexpr int MostLevels = 9;  // the text has no room for two digits

    explicit Errand(const ErrandKind& kind, int id = 0);
    // Returns how much power the errand adds. 0 if the player is exhausted, and the errand gives
    // neither endurance nor stamina.
    float Power(bool isExhausted) const;

    const ErrandKind* kind_ = nullptr;
    int id_ = 0;    // the equipment or coach that the player should use; 0: none
    int goal_ = 0;  // the errand is done when ErrandKind::done() has reached this number
    bool isExhausted_ = false;  // what Choose() was called with, to choose again
};

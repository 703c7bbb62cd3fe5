// A player who swipes sensibly: serves into the box, lets go what flies out, smashes what is high,
// mixes the rest, and sometimes dreams. Chance comes from a generator of its own, so that a seed
// always plays alike.
#pragma once

#include <optional>

#include "match/fix/fix64_random.h"
#include "match/headless/match_script.h"

class Actor;
class RVGameLogic;

class AutoPlayer {
  public:
    // The first number after a small seed is next to nothing: nobody gets it.
    explicit AutoPlayer(int seed) : random_(seed) { random_.NextFix64(); }

    // What it does before this logic frame, if anything.
    std::optional<MatchCommand> Think(const RVGameLogic& logic, int frame);

  private:
    ShotType Answer(const RVGameLogic& logic, const Actor& me);
    Fix64 Draw(Fix64 least, Fix64 most);

    static constexpr int FramesBeforeServe = 60;

    Fix64Random random_;
    int serveFrame_ = FramesBeforeServe;   // when its next serve is due
    ShotType intention_ = ShotType::None;  // for the shuttle that comes
};

// A player who swipes sensibly: serves into the box, lets go what flies out, smashes what is high
// and mixes the rest. Chance comes from a generator of its own, so that a seed always plays alike.
#pragma once

#include <optional>

#include "match/fix/fix64_random.h"
#include "match/headless/match_script.h"

class RVGameLogic;

class AutoPlayer {
  public:
    explicit AutoPlayer(int seed) : random_(seed) {}

    // What it does before this logic frame, if anything.
    std::optional<MatchCommand> Think(const RVGameLogic& logic, int frame);

  private:
    float Draw(float least, float most);

    Fix64Random random_;
    int serveFrame_ = 0;  // when its next serve is due; 0: not its turn
};

// The match goes on 50 times a second, the picture 60 times. So what moves is shown between the
// simulation's last two steps.
#pragma once

#include "engine/scene/math.h"

class RVGameLogic;

class Pace {
  public:
    void OnFrame(const RVGameLogic& logic, float deltaTime);

    int steps = 0;     // that the simulation has made since the last rendered frame
    float share = 1;   // of the way from the last step but one to the last that is shown now
    float passed = 0;  // since the last rendered frame, in steps

  private:
    int gameFrame_ = 0;
};

// A place that the simulation moves.
class PacedPlace {
  public:
    // It did not come there by moving.
    void Leap(engine::Vector3 place) { from_ = to_ = place; }
    void Follow(engine::Vector3 place, const Pace& pace);
    engine::Vector3 Shown(const Pace& pace) const { return engine::Lerp(from_, to_, pace.share); }
    // In the last step, and by how much.
    engine::Vector3 Moved() const { return to_ - from_; }

  private:
    engine::Vector3 from_, to_;
};

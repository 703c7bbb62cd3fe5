// The simulation makes 50 steps per second, but the screen shows 60 frames. Moving objects are
// therefore shown between the last two steps of the simulation.
#pragma once

#include "engine/scene/math.h"

class RVGameLogic;

class Pace {
  public:
    void OnFrame(const RVGameLogic& logic, float deltaTime);

    int steps = 0;     // simulation steps since the last rendered frame
    float share = 1;   // what is shown now: 0 the step before the last, 1 the last
    float passed = 0;  // progress since the last rendered frame, in steps

  private:
    int gameFrame_ = 0;
};

// The position of an object that the simulation moves.
class PacedPlace {
  public:
    // Places the object there without a movement.
    void Leap(engine::Vector3 place) { from_ = to_ = place; }
    void Follow(engine::Vector3 place, const Pace& pace);
    engine::Vector3 Shown(const Pace& pace) const { return engine::Lerp(from_, to_, pace.share); }
    // Returns the movement in the last step.
    engine::Vector3 Moved() const { return to_ - from_; }

  private:
    engine::Vector3 from_, to_;
};

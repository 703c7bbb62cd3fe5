// The simulation makes 50 steps per second, but the screen shows 60 frames. Moving objects are
// therefore shown between the last two steps of the simulation.
#pragma once

#include "engine/scene/math.h"

class RVGameLogic;

class StepInterpolation {
  public:
    void OnFrame(const RVGameLogic& logic, float deltaTime);

    int steps = 0;     // simulation steps since the last rendered frame
    float share = 1;   // what is shown now: 0 the step before the last, 1 the last
    float passed = 0;  // progress since the last rendered frame, in steps

  private:
    int gameFrame_ = 0;
};

// The position of an object that the simulation moves.
class InterpolatedPosition {
  public:
    // Places the object there without a movement.
    void JumpTo(engine::Vector3 position) { from_ = to_ = position; }
    void Follow(engine::Vector3 position, const StepInterpolation& interpolation);
    engine::Vector3 At(const StepInterpolation& interpolation) const {
        return engine::Lerp(from_, to_, interpolation.share);
    }
    // Returns the movement in the last step.
    engine::Vector3 LastMovement() const { return to_ - from_; }

  private:
    engine::Vector3 from_, to_;
};

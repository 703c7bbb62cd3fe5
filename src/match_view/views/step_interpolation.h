// Lets objects move smoothly on the screen. The simulation makes 50 steps per second, but the
// screen shows 60 frames. Each frame therefore shows a moment between the last two steps.
#pragma once

#include "engine/scene/math.h"

class RVGameLogic;

class StepInterpolation {
  public:
    void OnFrame(const RVGameLogic& logic, float deltaTime);

    int steps = 0;    // simulation steps since the last rendered frame
    float share = 1;  // the moment that is shown: 0 is the step before the last, 1 is the last step
    float passed = 0;  // time since the last rendered frame, in steps

  private:
    int gameFrame_ = 0;
};

// The position of a moving object, interpolated between the last two steps of the simulation.
class InterpolatedPosition {
  public:
    // Moves the object to this position at once, without showing the way.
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

// Runs the frames. Step() is the only function that advances the game's clock.
#pragma once

#include <memory>

#include "engine/tasks/life.h"

namespace engine {

// The phases of a frame, in their order. The Physics phase runs once for each 0.02 s of game time:
// several times in a frame, or not at all.
enum class Phase { Input, Physics, Update, Tasks, Late, Destroy, Draw };

// Returns the signal of a phase. Its listeners are called in the order in which they were added.
Signal<>& During(Phase phase);

// Runs one frame. `suspendedSeconds` is how long the program was suspended before this frame, for
// example while the device slept. Only Clock::RealTime() and the date include this time.
void Step(double seconds, double suspendedSeconds = 0);

// Keeps an object alive until the next frame begins. Use this to replace an object whose methods
// may still be on the call stack.
void KeepForThisFrame(std::shared_ptr<void> replaced);

}  // namespace engine

// Runs the frames. Step() is the only function that advances the game's clock.
#pragma once

#include <memory>

#include "engine/tasks/life.h"

namespace engine {

// The phases of a frame, in this order. Physics runs as often as its fixed step fits in.
enum class Phase { Input, Physics, Update, Tasks, Late, Destroy, Draw };

// Returns the signal of a phase. Its listeners are called in the order in which they were added.
Signal<>& During(Phase phase);

// Runs one frame. `heldUp` is the time in seconds for which the program was suspended before this
// frame; only Clock::RealTime() and the date include it.
void Step(double seconds, double heldUp = 0);

// Keeps an object alive until the next frame begins. Use this to replace an object whose methods
// may still be on the call stack.
void KeepForThisFrame(std::shared_ptr<void> replaced);

}  // namespace engine

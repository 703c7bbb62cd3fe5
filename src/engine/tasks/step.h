// One frame after another. `Step` is the only thing in the program that moves time.
#pragma once

#include <memory>

#include "engine/tasks/life.h"

namespace engine {

// What happens in a frame, in this order. Physics comes as often as its fixed step fits.
enum class Phase { Input, Physics, Update, Tasks, Late, Destroy, Draw };

// Whoever has work in a phase listens here; those who came first run first.
Signal<>& During(Phase phase);

// Before it nothing may have run for a while: that time has passed in the world alone.
void Step(double seconds, double heldUp = 0);

// For what may be replaced while it is on the call stack: it lives on until the next frame begins.
void KeepForThisFrame(std::shared_ptr<void> replaced);

}  // namespace engine

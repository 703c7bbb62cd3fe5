// One frame after another. `Step` is the only thing in the program that moves time.
#pragma once

#include "engine/tasks/life.h"

namespace engine {

// What happens in a frame, in this order. Physics comes as often as its fixed step fits.
enum class Phase { Input, Physics, Update, Tasks, Late, Destroy, Draw };

// Whoever has work in a phase listens here; those who came first run first.
Signal<>& During(Phase phase);

void Step(double seconds);

}  // namespace engine

// Runs work on other threads while the game continues, such as decoding images. parallel.h runs
// work for which the current frame waits.
#pragma once

#include <functional>

#include "engine/tasks/life.h"

namespace engine {

// Runs `work` on another thread, where it must not use the engine. Then calls `done` on the main
// thread, unless the owner has ended. If the work throws, the exception is logged instead.
void InBackground(const Life& owner, std::function<void()> work, std::function<void()> done);
// If true, each frame waits until all background work is finished. Tests and tools use this to make
// runs repeatable.
void FinishWorkEveryFrame(bool always);

}  // namespace engine

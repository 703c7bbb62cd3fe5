// Spreads work over the processor's cores while the current frame waits for it.
#pragma once

#include <functional>

namespace engine {

// Returns whether this program may use more than one core.
bool CanRunInParallel();

// Calls work(0) to work(count - 1) on several threads at once and returns when all calls are done.
// Only the main thread may call this, and the work must not throw.
void InParallel(int count, const std::function<void(int)>& work);

}  // namespace engine

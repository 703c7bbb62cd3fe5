// Work that the present frame waits for, shared among the processor's cores.
#pragma once

#include <functional>

namespace engine {

// Whether this program may use more than one core.
bool CanRunInParallel();

// Calls work(0) to work(count - 1) on several threads at once and returns when all calls are done.
// Only the main thread may call this, and the work must not throw.
void InParallel(int count, const std::function<void(int)>& work);

}  // namespace engine

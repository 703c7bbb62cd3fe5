// Runs a function in several processes at once, one for each core.
#pragma once

#include <functional>
#include <vector>

namespace dev {

// Calls `run` with the numbers from 0 to `count` - 1, each in a new process, and returns the
// results: 0 for success, up to 255. The result is 1 if the function throws, and 255 if its process
// crashes or has not ended after five minutes. Call this while no engine runs, because new
// processes don't have its threads.
std::vector<int> RunInProcesses(int count, const std::function<int(int)>& run);

}  // namespace dev

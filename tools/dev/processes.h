// Runs a function in several processes at once, one for each core.
#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <span>
#include <type_traits>
#include <vector>

namespace dev {

// Calls `run` with the numbers from 0 to `count` - 1, each in a new process, and returns the
// results: 0 for success, up to 255. The result is 1 if the function throws, and 255 if its process
// crashes or has not ended after five minutes. Call this while no engine runs, because new
// processes don't have its threads.
std::vector<int> RunInProcesses(int count, const std::function<int(int)>& run);

// Returns zeroed memory that this process shares with those it starts later.
std::shared_ptr<void> AllocateShared(std::size_t bytes);

// An array in which processes of RunInProcesses() can store their results for the caller.
template <class T>
class SharedArray {
    static_assert(std::is_trivially_copyable_v<T>);

  public:
    explicit SharedArray(std::size_t size)
        : memory_(AllocateShared(size * sizeof(T))), items_(static_cast<T*>(memory_.get()), size) {}

    T& operator[](std::size_t index) const { return items_[index]; }
    std::span<T> Items() const { return items_; }

  private:
    std::shared_ptr<void> memory_;
    std::span<T> items_;
};

}  // namespace dev

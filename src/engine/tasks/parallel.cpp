#include "engine/tasks/parallel.h"

#include <sched.h>

#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {
namespace {

int Cores() {
    cpu_set_t allowed;
    return sched_getaffinity(0, sizeof allowed, &allowed) == 0 ? CPU_COUNT(&allowed) : 1;
}

// Threads that sleep until Run is called. The thread that calls Run works as well.
class ThreadPool {
  public:
    ThreadPool() {
        // More threads would make the slowest frames slower: on a busy machine, a frame has to wait
        // until each of its threads gets a core.
        constexpr int MaxThreads = 2;  // the main thread included
        for (int i = 1; i < std::min(Cores(), MaxThreads); ++i)
            threads_.emplace_back([this](const std::stop_token& end) {
                std::unique_lock lock(mutex_);
                while (workAdded_.wait(lock, end, [this] { return next_ < count_; }))
                    RunParts(lock);
            });
    }

    void Run(int count, const std::function<void(int)>& work) {
        std::unique_lock lock(mutex_);
        work_ = &work;
        count_ = count;
        next_ = done_ = 0;
        if (count > 1) workAdded_.notify_all();
        RunParts(lock);
        finished_.wait(lock, [this] { return done_ == count_; });
    }

  private:
    void RunParts(std::unique_lock<std::mutex>& lock) {
        while (next_ < count_) {
            const int part = next_++;
            lock.unlock();
            (*work_)(part);
            lock.lock();
            if (++done_ == count_) finished_.notify_one();
        }
    }

    std::mutex mutex_;
    std::condition_variable_any workAdded_, finished_;
    const std::function<void(int)>* work_ = nullptr;
    int count_ = 0, next_ = 0, done_ = 0;
    // The last member, so that the threads end before the members that they use.
    std::vector<std::jthread> threads_;
};

}  // namespace

bool CanRunInParallel() {
    static const bool can = Cores() > 1;
    return can;
}

void InParallel(int count, const std::function<void(int)>& work) {
    static ThreadPool pool;
    pool.Run(count, work);
}

}  // namespace engine

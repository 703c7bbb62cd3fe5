/*
 * Forks a process for each number, with no more at a time than there are cores, and collects their
 * exit codes. A child gets a copy of the caller's memory, so apart from its exit code, it can hand
 * back results only through memory from AllocateShared, which must exist before the fork.
 */
#include "processes.h"

#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <map>
#include <stdexcept>
#include <thread>

namespace {

constexpr int Crashed = 255;
constexpr unsigned MaxSeconds = 300;

// Does not return. Skips the destructors of global objects, which belong to the first process.
[[noreturn]] void RunAndExit(const std::function<int(int)>& run, int number) {
    // The signal kills the process without an exit code, so its result remains Crashed.
    alarm(MaxSeconds);  // ends the process
    int result = 1;
    try {
        result = run(number);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
    }
    // _exit doesn't write out buffered output, so it would be lost without this.
    std::fflush(nullptr);
    _exit(result);
}

}  // namespace

std::vector<int> dev::RunInProcesses(int count, const std::function<int(int)>& run) {
    std::fflush(nullptr);  // otherwise, each process would print what is still in the buffers
    std::vector<int> results(count, Crashed);
    std::map<pid_t, int> running;
    // hardware_concurrency() may return 0 if the number is unknown, and then no process would ever
    // start.
    const std::size_t cores = std::max(std::thread::hardware_concurrency(), 1u);
    for (int next = 0; next < count || !running.empty();) {
        if (next < count && running.size() < cores) {
            const pid_t process = fork();
            if (process == 0) RunAndExit(run, next);
            if (process < 0) throw std::runtime_error("cannot start a process");
            running[process] = next++;
            continue;
        }
        int status = 0;
        const auto ended = running.find(wait(&status));
        // wait() can also report a child that was started elsewhere, which has no number here.
        if (ended == running.end()) continue;
        if (WIFEXITED(status)) results[ended->second] = WEXITSTATUS(status);
        running.erase(ended);
    }
    return results;
}

std::shared_ptr<void> dev::AllocateShared(std::size_t bytes) {
    void* const memory =
        mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::runtime_error("cannot share memory between processes");
    return {memory, [bytes](void* shared) { munmap(shared, bytes); }};
}

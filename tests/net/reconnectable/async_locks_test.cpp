/*
 * Checks in which order waiting tasks obtain a mutex and a reader-writer lock, and how a debug
 * line begins and ends. Each waiter runs detached and appends its name to one shared string once
 * its lock task completes, so the string after each release tells who has entered. Waiters release
 * nothing themselves, so a lock stays held until the test body releases it.
 */
#include "net/reconnectable/async_locks.h"

#include "engine/tasks/clock.h"
#include "net/reconnectable/debug_log.h"
#include "support/engine_test.h"

namespace {

class AsyncLocksTest : public EngineTest {
  protected:
    // Waits for a lock, then adds the name to `order`. Adds "!" if the wait was cancelled.
    void Enter(engine::Task<> lock, const char* name) {
        // It captures nothing: parameters are copied into the coroutine's frame, while captures
        // would die with this local lambda when Enter() returns.
        const auto enter = [](engine::Task<> lock, const char* name,
                              std::string& order) -> engine::Task<> {
            try {
                co_await lock;
                order += name;
            } catch (const engine::Cancelled&) {
                order += "!";
            }
        };
        engine::Detach(enter(std::move(lock), name, order), "entering");
    }

    std::string order;
    AsyncReaderWriterLock lock;
};

TEST_F(AsyncLocksTest, WaitingTasksGetTheMutexInTheirOrder) {
    AsyncMutex mutex;
    for (const char* name : {"a", "b", "c"}) Enter(mutex.WaitOne(), name);
    EXPECT_EQ(order, "a");
    mutex.ReleaseMutex();
    EXPECT_EQ(order, "ab");
    Enter(mutex.WaitOne(), "d");
    // "b" holds the mutex while "c" and "d" wait, hence two "!". The mutex stays usable
    // afterwards.
    mutex.Dispose();
    Run(0.1);
    EXPECT_EQ(order, "ab!!");
    mutex.ReleaseMutex();
    Enter(mutex.WaitOne(), "e");
    EXPECT_EQ(order, "ab!!e");
}

TEST_F(AsyncLocksTest, AWaitingWriterDoesNotBlockNewReaders) {
    Enter(lock.EnterReadLock(), "r");
    Enter(lock.EnterWriteLock(), "w");
    Enter(lock.EnterReadLock(), "r");
    lock.ExitReadLock();
    EXPECT_EQ(order, "rr");
    lock.ExitReadLock();
    EXPECT_EQ(order, "rrw");
    EXPECT_THROW(lock.ExitReadLock(), std::logic_error);
}

TEST_F(AsyncLocksTest, WhenAWriterEndsWaitingWritersComeBeforeReaders) {
    Enter(lock.EnterWriteLock(), "1");
    for (int i = 0; i < 3; ++i) Enter(lock.EnterReadLock(), "r");
    Enter(lock.EnterWriteLock(), "2");
    lock.ExitWriteLock();
    EXPECT_EQ(order, "12");
    lock.ExitWriteLock();
    EXPECT_EQ(order, "12rrr");
    EXPECT_THROW(lock.ExitWriteLock(), std::logic_error);
}

TEST_F(AsyncLocksTest, DebugLogShowsSourceThreadAndTime) {
    std::string line;
    const auto listening =
        engine::Log::Listen([&](const engine::LogLine& log) { line = log.text; });
    // 1,700,000,000 seconds are 20 past a whole minute, so the line ends with 20 and the 250 ms as
    // seven digits.
    engine::Clock::SetUtcMilliseconds(1'700'000'000'250);
    DebugLog::Log("Vask", "reads");
    EXPECT_THAT(line, testing::StartsWith("<color=yellow>[Vask]</color><color=green>[T-001]</color>"
                                          "<color=red>["));
    EXPECT_THAT(line, testing::EndsWith(":20.2500000]</color> reads"));
}

}  // namespace

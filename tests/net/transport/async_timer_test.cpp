/*
 * Counts the calls of a timer's Elapsed event while Run() moves the clock, for a repeating timer,
 * a one-shot timer and one destroyed by its own listener.
 */
#include "net/transport/async_timer.h"

#include "engine/tasks/clock.h"
#include "support/engine_test.h"

using Trelmo::AsyncTimer;

namespace {

using AsyncTimerTest = EngineTest;

TEST_F(AsyncTimerTest, CallsAfterEachIntervalOfRealTimeUntilItIsStopped) {
    AsyncTimer timer(100, true);
    int calls = 0;
    timer.Elapsed.Add({}, [&] {
        if (++calls == 3) timer.Stop();
    });
    engine::Clock::SetTimeScale(0);
    timer.Start();
    // Must not start a second round of calls, or 0.25 s would give 4 instead of 2.
    timer.Start();
    Run(0.25);
    EXPECT_EQ(calls, 2);
    Run(1);
    EXPECT_EQ(calls, 3);
    EXPECT_FALSE(timer.Enabled());
    // A restart begins a full interval: no call after 50 ms, one by 150 ms.
    timer.Start();
    Run(0.05);
    EXPECT_EQ(calls, 3);
    Run(0.1);
    EXPECT_EQ(calls, 4);
}

TEST_F(AsyncTimerTest, WithoutAutoResetItCallsOncePerStart) {
    AsyncTimer timer(50, false);
    int calls = 0;
    timer.Elapsed.Add({}, [&] { ++calls; });
    timer.Start();
    Run(0.5);
    timer.Start();  // has no effect, because Stop() was not called before
    Run(0.5);
    EXPECT_EQ(calls, 1);
    timer.Stop();
    timer.Start();
    Run(0.5);
    EXPECT_EQ(calls, 2);
    EXPECT_THROW(timer.SetInterval(0), std::out_of_range);
    EXPECT_EQ(timer.Interval(), 50);
}

TEST_F(AsyncTimerTest, AListenerCanDestroyTheTimer) {
    auto timer = std::make_unique<AsyncTimer>(50, true);
    // Runs inside the timer's own call to its listeners, so the timer must not use its members
    // after it.
    timer->Elapsed.Add({}, [&] { timer.reset(); });
    timer->Start();
    Run(0.5);
    EXPECT_FALSE(timer);
}

}  // namespace

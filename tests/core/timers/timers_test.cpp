/*
 * Checks named timers, kept by TimeMgr, and tasks, kept by TimerSystem, against a clock that the
 * tests move by hand. Frame() advances the clock, ticks the tasks and then updates the named
 * timers, so tasks run first within a frame. Frames() clears the shared call counter before each
 * step and joins the counts, so its text shows in which frame the callbacks ran.
 */
#include "core/timers/time_mgr.h"
#include "core/timers/timer_system.h"
#include "engine/tasks/clock.h"
#include "support/engine_test.h"

using engine::Step;

namespace {

class TimersTest : public EngineTest {
  protected:
    // The clock must move first so that both services see the new time. An exception from a task
    // leaves this method before the named timers are updated.
    void Frame(float seconds) {
        Step(seconds);
        system.Tick();
        timers.OnUpdate();
    }
    // A count below 10 takes one digit per frame. Callbacks that must not run add 10 in some
    // tests, so a wrong call changes the text visibly.
    std::string Frames(std::initializer_list<float> steps) {
        std::string counts;
        for (float step : steps) {
            calls = 0;
            Frame(step);
            counts += std::to_string(calls);
        }
        return counts;
    }

    TimeMgr timers;
    TimerSystem system;
    int calls = 0;
    std::function<void()> count = [this] { ++calls; };
};

TEST_F(TimersTest, CycleTimersDropTheRemainderOfALongFrameAndTasksKeepIt) {
    const std::initializer_list<float> frames = {0.375f, 0.375f, 0.375f, 0.375f, 0.375f, 0.375f,
                                                 0.375f, 0.375f, 0.375f, 0.375f, 0.375f, 0.375f};
    timers.AddCycleTimer({.name = "cycle"}, 1, count);
    // Three frames make 1.125 seconds. The extra 0.125 is dropped, so each cycle takes three
    // frames again.
    EXPECT_EQ(Frames(frames), "001001001001");
    timers.RemoveTimer("cycle");
    system.GetTimer({}, count, 1, 1);
    // The first call comes at 1.125 seconds. The next ones are due at 2.125, 3.125 and 4.125
    // seconds, which frames 6, 9 and 11 reach, because the remainder is kept.
    EXPECT_EQ(Frames(frames), "001001001010");
    system.Destroy();
    system.GetTimer({}, count, 0.5f, 0.25f);
    // The delay ends in the frame at 0.75 seconds, and the interval counts from there. The long
    // frame reaches 1.75 seconds and makes up for the calls due at 1, 1.25, 1.5 and 1.75.
    EXPECT_EQ(Frames({0.375f, 0.375f, 1, 0.125f, 0.125f}), "01401");
    system.Destroy();
    system.GetTimer({}, count, 0, 1, 3.5f);
    // Calls come at 0.5, 1.5, 2.5 and 3.5 seconds. The limit of 3.5 seconds prevents the one at
    // 4.5.
    EXPECT_EQ(Frames({0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f}), "1010101000");
}

TEST_F(TimersTest, GameTimersStopWithTheGameTimeAndOthersContinue) {
    engine::Clock::SetTimeScale(0);
    timers.AddCountDownTimer({.name = "game"}, 0.5f, count);
    timers.AddCountDownTimer({.name = "real", .isUnscaled = true}, 0.5f, count);
    system.GetTimer({}, count, 0.5f);
    // The two calls are from the unscaled timer and the task. The game timer has not advanced at
    // all, so it needs its full 0.5 seconds below.
    EXPECT_EQ(Frames({0.25f, 0.25f, 1}), "020");
    engine::Clock::SetTimeScale(1);
    EXPECT_EQ(Frames({0.25f, 0.25f, 1}), "010");
}

TEST_F(TimersTest, TimersAndTasksEndWithTheirOwner) {
    engine::Owner owner;
    timers.AddCycleTimer({.name = "cycle", .cbReset = count, .owner = owner.GetLife()}, 0.5f,
                         count);
    system.GetTimer(owner.GetLife(), count, 0.5f, 0.5f);
    EXPECT_EQ(Frames({0.5f}), "2");
    owner.EndLife();
    calls = 0;
    // Adding a timer for an owner that has ended still returns an object, so the chained call is
    // valid, but the callback doesn't run.
    timers.AddCountDownTimer({.name = "late", .owner = owner.GetLife()}, 9, count)->Execute(timers);
    // A reset calls cbReset of the timers, except for the one whose owner has ended.
    timers.Reset();
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(Frames({0.5f, 0.5f}), "00");
    EXPECT_EQ(timers.GetTimer("cycle"), nullptr);
    // Several calls are due in one long frame. The owner of the timer ends in the first call, so
    // the others must not happen.
    engine::Owner other;
    system.GetTimer(
        other.GetLife(),
        [&] {
            ++calls;
            other.EndLife();
        },
        0, 0.1f);
    EXPECT_EQ(Frames({0.1f, 1}), "10");
}

TEST_F(TimersTest, AUniqueNameReturnsTheExistingTimer) {
    const auto first = timers.AddCountDownTimer({.name = "a", .isUnique = true}, 1, count);
    // The existing timer keeps its duration of 1 second; the 9 is ignored.
    EXPECT_EQ(timers.AddCountDownTimer({.name = "a", .isUnique = true}, 9, count), first);
    // The name belongs to a timer of another kind, so there is nothing suitable to return.
    EXPECT_EQ(timers.AddCycleTimer({.name = "a", .isUnique = true}, 1, count), nullptr);
    // Without isUnique, several timers can share a name. Both fire below, and RemoveTimer() later
    // removes both of its namesakes.
    timers.AddCountDownTimer({.name = "a"}, 1, count);
    EXPECT_EQ(Frames({1}), "2");
    timers.AddCountDownTimer({.name = "a"}, 1, count);
    timers.AddCountDownTimer({.name = "a"}, 1, count);
    timers.RemoveTimer("a");
    EXPECT_EQ(Frames({1}), "0");
}

TEST_F(TimersTest, ACountDownWithoutAutoRemoveCanBePlayedAgain) {
    const auto timer = timers.AddCountDownTimer({.name = "a", .autoRemove = false}, 1, count);
    EXPECT_EQ(Frames({1, 1}), "10");
    EXPECT_FALSE(timer->IsPlaying());
    // Playing again starts from zero, so the call needs two more frames of 0.5 seconds.
    timer->Play();
    EXPECT_EQ(Frames({0.5f, 0.5f}), "01");

    float updated = 0;
    timers.AddCountDownUpdateTimer(
        {.name = "b"}, 1, [&](float step) { updated += step; }, count);
    EXPECT_EQ(Frames({0.4f, 0.4f, 0.4f, 0.4f}), "0010");
    // The update callback gets whole steps: 3 * 0.4 seconds, although the timer lasts only 1. The
    // fourth frame no longer reaches it.
    EXPECT_FLOAT_EQ(updated, 1.2f);
    const auto endless = timers.AddUpdateTimer({.name = "c"}, [&](float) { ++calls; });
    EXPECT_EQ(Frames({1, 1}), "11");
    EXPECT_TRUE(endless->IsPlaying());
}

TEST_F(TimersTest, CallbacksCanAddAndRemoveTimers) {
    timers.AddCountDownTimer({.name = "a"}, 0, [&] {
        timers.RemoveTimer("b");
        // The new timer already runs in this frame.
        timers.AddCountDownTimer({.name = "a"}, 0, count);
    });
    timers.AddCountDownTimer({.name = "b"}, 0, [&] { calls += 10; });
    EXPECT_EQ(Frames({0.1f}), "1");
    timers.AddCountDownTimer({.name = "last"}, 0,
                             [&] { timers.AddCountDownTimer({.name = "next"}, 0, count); });
    // Here the timer that adds another is the last one, and the new timer waits for the next
    // frame.
    EXPECT_EQ(Frames({0.1f, 0.1f}), "01");

    system.GetTimer(
        {},
        [&] {
            system.Destroy();
            timers.Reset();
        },
        0);
    system.GetTimer({}, count, 0);
    timers.AddCycleTimer({.name = "cycle", .cbReset = count}, 0.1f, [&] { calls += 10; });
    // The first task clears both services while they are in use. The second task and the cycle
    // don't run; the single call comes from cbReset.
    EXPECT_EQ(Frames({0.1f}), "1");
}

TEST_F(TimersTest, ATaskThatThrowsIsCalledAgainAtItsNextInterval) {
    system.GetTimer(
        {},
        [this] {
            ++calls;
            throw std::runtime_error("broken");
        },
        0, 1);
    system.GetTimer({}, count, 0, 0.25f);
    std::string counts;
    for (int frame = 0; frame < 6; ++frame) {
        calls = 0;
        try {
            Frame(0.25f);
        } catch (const std::runtime_error&) {
            counts += "!";
        }
        counts += std::to_string(calls);
    }
    // The throwing task runs first, so in frames 1 and 5 the exception keeps the other task from
    // running. Its missed call is not made up for: the last frame counts 1, not 2.
    EXPECT_EQ(counts, "!1111!11");
}

TEST_F(TimersTest, AContainerStopsOneOrAllOfItsTasks) {
    auto shared = std::make_shared<TimerSystem>();
    TimerContainer container(shared);
    const auto first = container.GetTimer(count, 0, 1);
    container.GetTimer(count, 0, 1);
    container.Stop(first);
    // A task without a delay is due at the first tick, even though no time has passed.
    shared->Tick();
    EXPECT_EQ(calls, 1);
    container.StopAllTimer();
    Step(5);
    shared->Tick();
    EXPECT_EQ(calls, 1);
}

}  // namespace

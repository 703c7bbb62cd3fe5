/*
 * Checks coroutine tasks together with the clock and the frame phases that drive them. Detach
 * starts a task at once, and each Step or Run then advances the time and resumes the waits that
 * are due. The tasks write words into a record, and TakeRecord compares them after each step, so
 * both the order and the frame of every resumption count. Step(0) runs a frame without letting
 * time pass.
 */
#include "engine/tasks/task.h"

#include "engine/tasks/clock.h"
#include "engine/tasks/wait.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

class TaskTest : public EngineTest {
  public:
    void Record(std::string_view word) {
        // The conditional gives a string_view, which may point into the temporary string. That
        // string lives until the end of the statement, so += can still copy it.
        record += record.empty() ? word : " " + std::string(word);
    }
    // Empties the record, so that each check sees only the words since the previous one.
    std::string TakeRecord() { return std::exchange(record, {}); }

    std::string record;
};

TEST_F(TaskTest, StartsAtOnceAndContinuesAfterItsDelay) {
    auto count = [&](int milliseconds, TimeKind kind, std::string name) -> Task<> {
        Record(name + "0");
        co_await Delay(milliseconds, kind);
        Record(name + "1");
        co_await Delay(milliseconds, kind);
        Record(name + "2");
    };
    Clock::SetTimeScale(0.5f);
    Detach(count(100, TimeKind::Scaled, "game"), "game");
    Detach(count(100, TimeKind::Unscaled, "real"), "real");
    EXPECT_EQ(TakeRecord(), "game0 real0");
    // At half speed a step adds 0.1 seconds of real time but 0.05 of game time. The unscaled waits
    // of 100 milliseconds therefore end at steps 1 and 2, the scaled ones at steps 2 and 4.
    for (const char* expected : {"real1", "game1 real2", "", "game2", ""}) {
        Step(0.1);
        EXPECT_EQ(TakeRecord(), expected);
    }
}

TEST_F(TaskTest, DelaysEndInOrderAndNextFrameWaitsOneFrame) {
    std::vector<int> order;
    auto wait = [&](int milliseconds) -> Task<> {
        co_await Delay(milliseconds);
        order.push_back(milliseconds);
    };
    std::vector<Task<>> dropped;
    for (int i = 0; i < 500; ++i) {
        // 7919 and 500 have no common factor, so each delay from 0 to 499 occurs once, in mixed
        // order: 0, 419, 338 and so on.
        const int milliseconds = i * 7919 % 500;
        if (i % 3 == 0)
            dropped.push_back(wait(milliseconds));
        else
            Detach(wait(milliseconds), "wait");
    }
    // Destroys every third task, 167 of 500, while it waits. Their delays must not resume them,
    // which leaves 333.
    dropped.clear();
    Step(0.25);
    EXPECT_TRUE(std::is_sorted(order.begin(), order.end()));
    Step(0.25);
    EXPECT_TRUE(std::is_sorted(order.begin(), order.end()));
    EXPECT_EQ(order.size(), 333u);

    int frames = 0;
    // Passes the lambda itself and not its task. A coroutine reads captures from the lambda
    // object, which would otherwise be gone after this statement.
    Detach(
        [&]() -> Task<> {
            for (;; ++frames) co_await NextFrame();
        },
        "frames");
    Run(1);
    EXPECT_EQ(frames, 60);
}

TEST_F(TaskTest, PassesResultsAndExceptionsToTheWaitingTask) {
    auto divide = [](int a, int b) -> Task<int> {
        co_await NextFrame();
        if (b == 0) throw std::invalid_argument("by zero");
        co_return a / b;
    };
    auto use = [&](int b) -> Task<> { Record(std::to_string(co_await divide(12, b))); };
    Detach(use(4), "four");
    // The exception passes from divide through use to Detach, which logs it with the name of the
    // task. Record is not reached.
    Detach(use(0), "zero");
    Step(0);
    EXPECT_EQ(TakeRecord(), "3");
    EXPECT_EQ(loggedProblems, std::vector<std::string>{"Task: zero: by zero"});
}

TEST_F(TaskTest, EndsWithItsOwner) {
    struct Guard {
        ~Guard() { test->Record("destroyed"); }
        TaskTest* test;
    };
    auto inner = [&]() -> Task<> {
        // Lives in the coroutine's frame, so its destructor records when the frame is destroyed.
        Guard guard{this};
        for (;;) {
            co_await NextFrame();
            Record("tick");
        }
    };
    auto owner = std::make_unique<Owner>();
    Detach([&]() -> Task<> { co_await inner(); }, "outer", owner->GetLife());
    Step(0);
    // Ending the owner destroys the outer task, which owns the inner one, so the inner guard goes
    // with it.
    owner.reset();
    EXPECT_EQ(TakeRecord(), "tick destroyed");
    Step(0);
    EXPECT_EQ(TakeRecord(), "");

    // If a task ends its own owner, the task continues until its next wait and is then destroyed.
    owner = std::make_unique<Owner>();
    Detach(
        [&]() -> Task<> {
            Guard guard{this};
            co_await NextFrame();
            owner.reset();
            Record("still here");
            co_await NextFrame();
            Record("never");
        },
        "self", owner->GetLife());
    Step(0);
    EXPECT_EQ(TakeRecord(), "still here destroyed");
    Run(0.1);
    EXPECT_EQ(TakeRecord(), "");
}

TEST_F(TaskTest, CancelledWaitsThrowInTheNextFrame) {
    auto source = std::make_unique<CancellationSource>();
    CompletionSource<int> never;
    auto wait = [&](Task<int> task, std::string name) -> Task<> {
        try {
            co_await task;
        } catch (const Cancelled&) {
            Record(name);
        }
    };
    Detach(
        [&]() -> Task<> {
            try {
                co_await Delay(10000, TimeKind::Scaled, source->GetLife());
            } catch (const Cancelled&) {
                Record("delay");
            }
        },
        "delay");
    Detach(wait(never.Wait(source->GetLife()), "source"), "source");
    // The lambda takes the life as a parameter because parameters are copied into the coroutine's
    // frame. A capture would be lost with the temporary lambda.
    Detach(wait(
               [](Life life) -> Task<int> {
                   co_await WaitUntil([] { return false; }, life);
                   co_return 0;
               }(source->GetLife()),
               "until"),
           "until");
    // Ends the life of all three waits. Nothing may run inside this call; the exceptions arrive in
    // the next frame, in the order in which the waits began.
    source.reset();
    EXPECT_EQ(TakeRecord(), "");
    Step(0);
    EXPECT_EQ(TakeRecord(), "delay source until");
}

TEST_F(TaskTest, CompletionSourceResumesAllTasksThatWaitForIt) {
    auto receive = [&](CompletionSource<std::string> source) -> Task<> {
        // Waits without keeping a copy of the source. The wait can then end because the last copy
        // is destroyed.
        Task<std::string> wait = std::exchange(source, {}).Wait();
        try {
            Record(co_await wait);
        } catch (const std::exception& error) {
            Record(error.what());
        }
    };
    CompletionSource<std::string> now, later, dropped;
    // now is listed twice, so two tasks wait for the same source.
    for (auto* source : {&now, &now, &later, &dropped}) Detach(receive(*source), "receive");
    now.SetResult("now");
    // The first result stays, so the second is ignored, and a wait that begins later still gets
    // "now".
    now.SetResult("again");
    EXPECT_EQ(TakeRecord(), "now now");
    later.SetResult("later", Continue::NextFrame);
    // Destroys the last copy of this source. Its waiting task then gets an exception in the next
    // frame instead of waiting forever.
    dropped = {};
    EXPECT_EQ(TakeRecord(), "");
    Step(0);
    EXPECT_EQ(TakeRecord(), "later cancelled");
    Detach(receive(now), "late");
    EXPECT_EQ(TakeRecord(), "now");
}

TEST_F(TaskTest, FinishedWithinStopsWaitingAfterTheLimit) {
    auto answerAfter = [](int milliseconds) -> Task<int> {
        co_await Delay(milliseconds);
        co_return milliseconds;
    };
    auto ask = [&](int milliseconds) -> Task<> {
        Task<int> answer = answerAfter(milliseconds);
        if (!co_await FinishedWithin(answer, 500)) Record("late");
        Record(std::to_string(co_await answer));
    };
    Detach(ask(300), "in time");
    Detach(ask(800), "too late");
    // The answer after 300 milliseconds comes at step 3. For the other, the limit of 500 passes at
    // step 5, but its task goes on and delivers 800 at step 8.
    for (const char* expected : {"", "", "300", "", "late", "", "", "800"}) {
        Step(0.1);
        EXPECT_EQ(TakeRecord(), expected);
    }
}

TEST_F(TaskTest, EngineDestroysWaitingTasks) {
    // This test has no expectations: the sanitizers report an error if the waiting tasks are not
    // destroyed.
    auto owner = std::make_shared<Owner>();
    Detach([owner]() -> Task<> { co_await Delay(1000); }, "delay", owner->GetLife());
    // The temporary source lives in the coroutine's frame until the wait ends, so the wait is not
    // cancelled by losing its source.
    Detach([owner]() -> Task<> { co_await CompletionSource<>().Wait(); }, "source");
}

TEST_F(TaskTest, SuspendedTimeCountsOnlyAsRealTime) {
    constexpr std::int64_t Start = 1'700'000'000'000;
    Clock::SetUtcMilliseconds(Start);
    Clock::SetTimeScale(0.5f);
    Step(0.25);
    // The second argument is time spent suspended. It counts for the real time and the UTC time,
    // 3600 + 0.5 seconds, but not for game time: 0.5 * (0.25 + 0.25) = 0.25.
    Step(0.25, 3600);
    EXPECT_DOUBLE_EQ(Clock::Time(), 0.25);
    EXPECT_DOUBLE_EQ(Clock::UnscaledTime(), 0.5);
    EXPECT_DOUBLE_EQ(Clock::RealTime(), 3600.5);
    EXPECT_EQ(Clock::UtcMilliseconds(), Start + 3'600'500);
}

TEST_F(TaskTest, RunsPhasesInOrderAndPhysicsAtAFixedRate) {
    Owner owner;
    int physics = 0;
    During(Phase::Physics).Add(owner.GetLife(), [&] { ++physics; });
    Run(1);
    // 50 calls in a second are one for each 0.02 seconds, independent of the 60 frames that run
    // meanwhile.
    EXPECT_EQ(physics, 50);
    // The listeners are added in another order than the phases run, so the result cannot come from
    // the order of adding.
    for (auto [phase, name] : {std::pair{Phase::Draw, "draw"},
                               {Phase::Late, "late"},
                               {Phase::Input, "input"},
                               {Phase::Update, "update"}})
        During(phase).Add(owner.GetLife(), [this, name = name] { Record(name); });
    Step(0);
    EXPECT_EQ(TakeRecord(), "input update late draw");
}

}  // namespace

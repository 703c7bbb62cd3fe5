/*
 * Measures the overhead of dispatching an event to ten listeners and of ticking a timer system
 * with a thousand tasks. Both are set up once before the measured loop, and the baseline calls the
 * same number of std::function objects directly.
 */
#include <benchmark/benchmark.h>

#include "core/events/event_dispatcher.h"
#include "core/events/guide_events.h"
#include "core/timers/timer_system.h"
#include "engine/engine.h"
#include "engine/tasks/step.h"

namespace {

class Listener : public engine::Owner {
  public:
    void OnStory(int id) { sum += id; }
    int sum = 0;
};

void DispatchToTenListeners(benchmark::State& state) {
    EventDispatcher dispatcher;
    // Created with its final size, because the dispatcher is given pointers to the elements, which
    // would dangle if the vector grew.
    std::vector<Listener> listeners(10);
    for (Listener& listener : listeners)
        dispatcher.Register(EventsDef::ON_STORY_FINISH, &listener, &Listener::OnStory);
    for (auto _ : state) dispatcher.Dispatch(EventsDef::ON_STORY_FINISH, 7);
    benchmark::DoNotOptimize(listeners[0].sum);
}
BENCHMARK(DispatchToTenListeners);

void TickThousandTasksOfWhichTenAreDue(benchmark::State& state) {
    // A power of two, so that adding up frames causes no rounding errors.
    constexpr float Frame = 1 / 64.0f;
    const engine::Engine engine;
    // Gives the engine one frame of the chosen length before the timers are created.
    engine::Step(Frame);
    TimerSystem timers;
    int calls = 0;
    // The first time goes from 1 to 100 frames, with ten tasks for each value, and the second is
    // 100 frames for all. This spreads the tasks evenly: 1000 / 100 = 10 per frame.
    for (int i = 0; i < 1000; ++i)
        timers.GetTimer(
            {}, [&calls] { ++calls; }, Frame * (i % 100 + 1), Frame * 100);
    for (auto _ : state) timers.Tick();
    // Reports the calls per tick, which shows whether about ten tasks were really due each time.
    state.counters["calls"] = benchmark::Counter(calls, benchmark::Counter::kAvgIterations);
}
BENCHMARK(TickThousandTasksOfWhichTenAreDue);

// The baseline for DispatchToTenListeners and TickThousandTasksOfWhichTenAreDue: calls 10 or 1,000
// functions directly.
void CallFunctionsDirectly(benchmark::State& state) {
    int calls = 0;
    std::vector<std::function<void(int)>> functions(state.range(0),
                                                    [&calls](int id) { calls += id; });
    for (auto _ : state)
        for (auto& function : functions) function(7);
    benchmark::DoNotOptimize(calls);
}
BENCHMARK(CallFunctionsDirectly)->Arg(10)->Arg(1000);

}  // namespace

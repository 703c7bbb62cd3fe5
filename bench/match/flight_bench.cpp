// Measures the prediction of a whole flight, which a match calculates once per hit. For comparison,
// FlyOnceInFloats calculates the same steps with floats.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "match/flight/badminton_simulation.h"
#include "match/flight/flight_prediction.h"
#include "match/tuning/match_tuning.h"

static const Fix64_3 Start(0, 1, -6);

// Both benchmarks call this in their timed loops, so its cost is part of both results.
static Fix64_3 Launch() {
    return BadmintonSimulationCalculator::CalculateInitVelocity(45, 90, 15);
}

static void PredictOneFlight(benchmark::State& state) {
    MatchTuning tuning;
    // Load() returns an error text, which is empty on success. The path is relative, so the
    // benchmark is skipped when it runs in another directory.
    if (!tuning.Load("content").empty()) return state.SkipWithError("run it where content/ is");
    for (auto _ : state) {
        // The path and the points are new in each iteration, so that no prediction continues an
        // earlier one.
        FlightPath path(tuning.baseConfig);
        path.SetNow({Start, Launch()}, ShotType::Drop_Far);
        PredictionPoints points;
        PredictFlight(tuning.baseConfig, true, 0, path, points);
        benchmark::DoNotOptimize(points);
        state.counters["steps"] = points.dropFarFrame + 1;
    }
}
BENCHMARK(PredictOneFlight);

static void FlyOnceInFloats(benchmark::State& state) {
    int steps = 0;
    for (auto _ : state) {
        engine::Vector3 position(Start), velocity(Launch());
        // Motion() changes the velocity and the position until it returns true. Counting starts at
        // 1 to include that last call: if the third call returns true, steps is 3.
        for (steps = 1; !BadmintonSimulationCalculator::Motion(velocity, position, 0.02f);
             ++steps) {
        }
        benchmark::DoNotOptimize(position);
    }
    state.counters["steps"] = steps;
}
BENCHMARK(FlyOnceInFloats);

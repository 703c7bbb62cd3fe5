/*
 * Measures a frame in which 200 objects are scaled by endless tweens, next to two baselines that
 * split this cost into the frame itself and the plain change of the scales. All three create an
 * Engine first and then the same number of objects, so that their times can be compared.
 */
#include <benchmark/benchmark.h>

#include "engine/anim/tween_values.h"
#include "engine/engine.h"
#include "engine/tasks/step.h"

using namespace engine;

constexpr int Count = 200;

static void RunTweens(benchmark::State& state) {
    Engine engine;
    // The tweens repeat endlessly, so that they keep running however many iterations the library
    // chooses.
    for (int i = 0; i < Count; ++i)
        TweenScale(&SceneObject::Create("object"), 2, 1).Looped(Endless, Repeat::BackAndForth);
    for (auto _ : state) Step(0.016);
}
BENCHMARK(RunTweens)->Unit(benchmark::kMicrosecond);

// The baselines for RunTweens: RunFrameWithoutTweens runs a frame with the same objects, but
// without tweens. SetScalesDirectly changes the same values in a loop.
static void RunFrameWithoutTweens(benchmark::State& state) {
    Engine engine;
    for (int i = 0; i < Count; ++i) SceneObject::Create("object");
    for (auto _ : state) Step(0.016);
}
BENCHMARK(RunFrameWithoutTweens)->Unit(benchmark::kMicrosecond);

static void SetScalesDirectly(benchmark::State& state) {
    Engine engine;
    std::vector<Transform*> transforms;
    for (int i = 0; i < Count; ++i)
        transforms.push_back(&SceneObject::Create("object").Transform());
    float time = 0;
    for (auto _ : state) {
        // Keeps the time below 1 by starting again: 0.992 + 0.016 = 1.008 becomes 0.008.
        time = std::fmod(time + 0.016f, 1.0f);
        const float size = 1 + Eased(Ease::OutQuad, time);
        for (Transform* transform : transforms) transform->SetLocalScale({size, size, size});
    }
}
BENCHMARK(SetScalesDirectly)->Unit(benchmark::kMicrosecond);

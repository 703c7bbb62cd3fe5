// Each operation of the match's numbers beside the same one on doubles.
#include <benchmark/benchmark.h>

#include <array>
#include <cmath>

#include "match/fix/fix64.h"

namespace {

template <class Number>
std::array<Number, 256> Numbers() {
    std::array<Number, 256> numbers;
    for (size_t i = 0; i < numbers.size(); ++i) numbers[i] = Number(0.37 + i * 0.713);
    return numbers;
}

template <class Number, class Operation>
void Measure(benchmark::State& state, Operation operation) {
    const auto numbers = Numbers<Number>();
    for (auto _ : state)
        for (size_t i = 1; i < numbers.size(); ++i)
            benchmark::DoNotOptimize(operation(numbers[i - 1], numbers[i]));
    state.SetItemsProcessed(state.iterations() * (numbers.size() - 1));
}

}  // namespace

#define BESIDE_DOUBLE(name, fixed, floating)                                    \
    BENCHMARK_CAPTURE(Measure<Fix64>, name,                                     \
                      [](Fix64 a, [[maybe_unused]] Fix64 b) { return fixed; }); \
    BENCHMARK_CAPTURE(Measure<double>, name,                                    \
                      [](double a, [[maybe_unused]] double b) { return floating; })

BESIDE_DOUBLE(multiply, a* b, a* b);
BESIDE_DOUBLE(divide, a / b, a / b);
BESIDE_DOUBLE(root, Fix64::Sqrt(a), std::sqrt(a));
BESIDE_DOUBLE(sine, Fix64::Sin(a), std::sin(a));

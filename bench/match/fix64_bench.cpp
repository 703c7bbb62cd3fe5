// Measures the operations of Fix64, the number type of the match simulation, and for comparison the
// same operations on doubles.
#include <benchmark/benchmark.h>

#include <array>
#include <cmath>

#include "match/fix/fix64.h"

namespace {

// The operations are types, so that Measure gets them as template arguments and the compiler can
// inline the calls. All take two numbers, even if they need one.
struct Multiply {
    auto operator()(auto a, auto b) const { return a * b; }
};
struct Divide {
    auto operator()(auto a, auto b) const { return a / b; }
};
// The overloads choose the function by number type. The second operand is ignored.
struct Root {
    Fix64 operator()(Fix64 a, Fix64) const { return Fix64::Sqrt(a); }
    double operator()(double a, double) const { return std::sqrt(a); }
};
struct Sine {
    Fix64 operator()(Fix64 a, Fix64) const { return Fix64::Sin(a); }
    double operator()(double a, double) const { return std::sin(a); }
};

// Applies the operation to the 255 neighbouring pairs of 256 numbers, which rise from 0.37 to
// about 182.2. The first pair is 0.37 and 1.083. No number is zero, so Divide always has a valid
// divisor.
template <class Operation, class Number>
void Measure(benchmark::State& state) {
    std::array<Number, 256> numbers;
    for (size_t i = 0; i < numbers.size(); ++i) numbers[i] = Number(0.37 + i * 0.713);
    for (auto _ : state)
        for (size_t i = 1; i < numbers.size(); ++i)
            benchmark::DoNotOptimize(Operation()(numbers[i - 1], numbers[i]));
    state.SetItemsProcessed(state.iterations() * (numbers.size() - 1));
}

}  // namespace

BENCHMARK_TEMPLATE(Measure, Multiply, Fix64);
BENCHMARK_TEMPLATE(Measure, Multiply, double);
BENCHMARK_TEMPLATE(Measure, Divide, Fix64);
BENCHMARK_TEMPLATE(Measure, Divide, double);
BENCHMARK_TEMPLATE(Measure, Root, Fix64);
BENCHMARK_TEMPLATE(Measure, Root, double);
BENCHMARK_TEMPLATE(Measure, Sine, Fix64);
BENCHMARK_TEMPLATE(Measure, Sine, double);

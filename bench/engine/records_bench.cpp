/*
 * Measures how fast ReadRecord fills a vector of described structs from JSON text, with plain
 * parsing of that text as the baseline. Both benchmarks take their input from one function, which
 * builds the text on first use and keeps it. They report bytes per second of the same text, so the
 * difference between the two rates is the cost of filling the structs.
 */
#include <benchmark/benchmark.h>

#include <boost/describe/class.hpp>
#include <nlohmann/json.hpp>

#include "engine/files/records.h"

using namespace engine;

namespace {

struct Point {
    double x = 0, y = 0, z = 0;
};
BOOST_DESCRIBE_STRUCT(Point, (), (x, y, z))

struct Flight {
    int id = 0;
    std::string name;
    bool smash = false;
    std::vector<Point> points;
};
BOOST_DESCRIBE_STRUCT(Flight, (), (id, name, smash, points))

const std::string& OneMegabyte() {
    static const std::string text = [] {
        std::vector<Flight> flights;
        // For i = 3 this adds the id 3, the name "flight number 3", smash = true and eight equal
        // points {0.75, 1.5, 3.125}.
        for (int i = 0; i < 2900; ++i)
            flights.push_back({i, "flight number " + std::to_string(i), i % 3 == 0,
                               std::vector<Point>(8, {i * 0.25, 1.5, i + 0.125})});
        return WriteRecord(flights);
    }();
    return text;
}

}  // namespace

static void ReadRecords(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(ReadRecord<std::vector<Flight>>(OneMegabyte(), "bench"));
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(OneMegabyte().size()));
}
BENCHMARK(ReadRecords)->Unit(benchmark::kMillisecond);

// The baseline for ReadRecords: the JSON library parses the same text, but no structs are filled.
static void ParseJsonWithoutRecords(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(OneMegabyte()));
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(OneMegabyte().size()));
}
BENCHMARK(ParseJsonWithoutRecords)->Unit(benchmark::kMillisecond);

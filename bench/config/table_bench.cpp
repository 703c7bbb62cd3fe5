// Measures how fast tables are loaded and rows are found. As baselines, libcsv only scans the same
// text, and a std::unordered_map finds the same rows.
#include <benchmark/benchmark.h>
#include <csv.h>
#include <fmt/format.h>

#include <fstream>
#include <iterator>
#include <unordered_map>

#include "config/tables/item_conf.h"

namespace {

// Returns an item table of 50 MB.
const std::string& BigText() {
    // Built on the first call and then kept until the process ends, so that all benchmarks read
    // the same text.
    static const std::string text = [] {
        std::string rows = "id,name,icon,item_type,item_desc,max,value,quality\n";
        // Stops after the first row that reaches 50,000,000 bytes, so the text is at most one row
        // longer. For id 3, the row has the item id 21, the type 3 % 11 + 1 = 4, the value 3 and
        // the quality 3 % 6 + 1 = 4. The description contains a comma and is therefore quoted;
        // otherwise the row would have one cell too many.
        for (int id = 1; rows.size() < 50'000'000; ++id)
            rows += fmt::format(
                "{},高弹球线{},item_{},{},\"手感清脆的球线, 用来升级球拍\",99999,{},{}\n", id * 7,
                id, id, id % 11 + 1, id, id % 6 + 1);
        return rows;
    }();
    return text;
}

void ScanBigTableWithLibcsv(benchmark::State& state) {
    for (auto _ : state) {
        csv_parser parser;
        csv_init(&parser, 0);
        std::size_t cells = 0;
        // Captures nothing, because libcsv takes a plain function pointer. The counter arrives
        // through the last argument of csv_parse instead.
        const auto cell = [](void*, std::size_t, void* count) {
            ++*static_cast<std::size_t*>(count);
        };
        // The text ends with a line break, so the last cell is reported without a call of
        // csv_fini.
        csv_parse(&parser, BigText().data(), BigText().size(), cell, nullptr, &cells);
        csv_free(&parser);
        benchmark::DoNotOptimize(cells);
    }
}
// Runs only three times, like LoadBigTable. Tables never free their rows, so more iterations would
// need too much memory.
BENCHMARK(ScanBigTableWithLibcsv)->Unit(benchmark::kMillisecond)->Iterations(3);

void LoadBigTable(benchmark::State& state) {
    // Load reports a problem as a result that is not empty.
    for (auto _ : state)
        if (!ItemConfManager::Load(BigText()).empty()) state.SkipWithError("not loaded");
}
BENCHMARK(LoadBigTable)->Unit(benchmark::kMillisecond)->Iterations(3);

void LoadAllStartupTables(benchmark::State& state) {
    std::vector<std::pair<Configs::Table*, std::string>> texts;
    for (Configs::Table* table : Configs::AllTables()) {
        if (!table->info.startup) continue;
        // Reads the files before the measured loop, so that only parsing counts. The path is
        // relative to the working directory.
        std::ifstream file("content/AssetRaw/DataTable/" + std::string(table->info.file));
        texts.emplace_back(table, std::string(std::istreambuf_iterator<char>(file), {}));
    }
    for (auto _ : state)
        for (const auto& [table, text] : texts)
            if (!table->Load(text).empty()) state.SkipWithError("not loaded");
}
BENCHMARK(LoadAllStartupTables)->Unit(benchmark::kMillisecond)->Iterations(20);

constexpr int itemCount = 1000;

void FindInUnorderedMap(benchmark::State& state) {
    std::unordered_map<int, Configs::ItemConf> items;
    // The ids are 0, 7, 14 and so on up to 6993. The lookups below use only these, so find never
    // returns end().
    for (int id = 0; id < itemCount; ++id) items[id * 7] = {.Id = id * 7};
    for (int id = 0; auto _ : state) {
        benchmark::DoNotOptimize(items.find(id * 7)->second.Id);
        // 381 and 1000 have no common divisor, so the steps 0, 381, 762, 143 and so on visit all
        // 1000 items before one repeats. This avoids lookups in the order of insertion.
        id = (id + 381) % itemCount;
    }
}
BENCHMARK(FindInUnorderedMap);

void GetItem(benchmark::State& state) {
    // The first line takes the place of the column names. In the rows, only the id is filled in.
    std::string text = "header\n";
    for (int id = 0; id < itemCount; ++id) text += fmt::format("{},,,,,,,\n", id * 7);
    // After an error here, the loop below does not run at all, so Get is not called for rows that
    // were not loaded.
    if (!ItemConfManager::Load(text).empty()) state.SkipWithError("not loaded");
    for (int id = 0; auto _ : state) {
        int found = ItemConfManager::Get(id * 7)->Id;
        benchmark::DoNotOptimize(found);
        id = (id + 381) % itemCount;
    }
}
BENCHMARK(GetItem);

}  // namespace

/*
 * Times the asset system against a package generated on disk: loading with many requests per
 * asset, updating while thousands of assets are loaded, and indexing, with plain standard maps as
 * baselines. Package writes the bundles and their list into a temporary folder and then
 * initializes AssetsManager, so the benchmarks that use it create the engine first and the package
 * second. Nothing runs in the background of a benchmark by itself: the loops that wait for
 * callbacks have to call Package::Frame, which advances both the engine and the manager.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "assets/asset_db.h"
#include "assets/assets_manager.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/background.h"
#include "engine/tasks/step.h"

namespace {

// Creates a game package for the benchmarks, with small text files in bundles of 50.
class Package {
  public:
    // The number of assets is rounded down to whole bundles: 1000 gives number0 to number19, and
    // so would 1020. With fewer than 50, paths would stay empty, and callers that use paths.back()
    // need at least one bundle.
    explicit Package(int assets) {
        engine::FinishWorkEveryFrame(true);
        engine::SetFolders({folder_ + "/package", folder_ + "/player"});
        std::string list;
        for (int bundle = 0; bundle < assets / 50; ++bundle) {
            const std::string key = fmt::format("folder/number{}", bundle);
            // Each bundle is one line in the list, followed by its files, indented with two tabs.
            list += key + ".bundle\n";
            std::vector<AssetBundle::File> files;
            for (int i = 0; i < 50; ++i) {
                const std::string name = fmt::format("text{}.txt", i);
                list += "\t\t" + name + "\n";
                // For bundle 3 and file 7 this is "folder/number3/text7.txt". The next line uses
                // it as the file's path in the bundle, so it has to be added first.
                paths.push_back(key + "/" + name);
                files.push_back({paths.back(), Text});
            }
            engine::WriteFile(fmt::format("{}/package/{}.bundle", folder_, key),
                              AssetBundle::Write(files));
        }
        // The list and all bundles are on disk before InitApp runs.
        engine::WriteFile(folder_ + "/package/files.txt", list);
        AssetsManager::InitApp();
    }
    // The folder has the same name for every Package, so only one may exist at a time.
    ~Package() { std::filesystem::remove_all(folder_); }

    // Advances the game by 1/60 second without sleeping, so loops that wait with it run as fast as
    // the machine allows.
    static void Frame() {
        engine::Step(1 / 60.0);
        AssetsManager::Update();
    }

    std::vector<std::string> paths;

  private:
    static constexpr std::string_view Text = "the content of a small asset";
    const std::string folder_ = std::filesystem::temp_directory_path() / "assets_bench";
};

void LoadThousandAssetsWithTenRequestsEach(benchmark::State& state) {
    const engine::Engine engine;
    const Package package(1000);
    std::vector<AssetsManager::Request> requests;
    for (auto _ : state) {
        // The callbacks refer to this local variable. The loop below ends only after all 10 x 1000
        // of them have counted a text that is not empty, so none is still waiting when the
        // variable goes out of scope.
        std::size_t received = 0;
        // Goes through all paths ten times, so that the requests for one asset are 1000 requests
        // apart instead of next to each other.
        for (int i = 0; i < 10; ++i)
            for (const std::string& path : package.paths)
                requests.push_back(AssetsManager::LoadAsync(
                    path, [&received](const std::string& text) { received += !text.empty(); }));
        while (received < requests.size()) Package::Frame();
        for (const auto& request : requests) AssetsManager::Unload(request);
        requests.clear();
        // Updates until the last asset's handle is invalid, so that the next iteration has to load
        // it again. This is part of the measured time.
        const AssetHandle last =
            AssetsManager::DB().GetHandle(AssetIndex::ToKey("asset://" + package.paths.back()));
        while (AssetsManager::DB().IsValid(last)) AssetsManager::Update();
    }
}
BENCHMARK(LoadThousandAssetsWithTenRequestsEach)->Unit(benchmark::kMillisecond);

// The baseline for LoadThousandAssetsWithTenRequestsEach: finds the same number of callbacks by
// their path in a map, and calls them.
void FindTenThousandCallbacksInAMap(benchmark::State& state) {
    std::vector<std::string> paths;
    for (int i = 0; i < 1000; ++i) paths.push_back(fmt::format("folder/number{}/text.txt", i));
    for (auto _ : state) {
        // Filling and destroying the map is measured too, as it is created anew in each iteration.
        std::unordered_map<std::string, std::vector<std::function<void()>>> waiting;
        int received = 0;
        for (int i = 0; i < 10; ++i)
            for (const std::string& path : paths)
                waiting[path].push_back([&received] { ++received; });
        for (auto& [path, functions] : waiting)
            for (auto& function : functions) function();
        benchmark::DoNotOptimize(received);
    }
}
BENCHMARK(FindTenThousandCallbacksInAMap)->Unit(benchmark::kMillisecond);

void UpdateWithFiveThousandLoadedAssets(benchmark::State& state) {
    const engine::Engine engine;
    const Package package(5000);
    // Loading happens before the measured loop, and all callbacks have arrived by then. The
    // requests are not kept and never unloaded.
    std::size_t received = 0;
    for (const std::string& path : package.paths)
        AssetsManager::LoadAsync(path, [&received](const std::string&) { ++received; });
    while (received < package.paths.size()) Package::Frame();
    // Argument 0 measures only the tick of the database, argument 1 the manager's whole update.
    for (auto _ : state) state.range(0) ? AssetsManager::Update() : AssetsManager::DB().Tick();
}
BENCHMARK(UpdateWithFiveThousandLoadedAssets)->ArgName("removes unused assets")->Arg(0)->Arg(1);

void IndexTwentyThousandAssets(benchmark::State& state) {
    const engine::Engine engine;
    const Package package(20'000);
    // The constructor of Package has already called InitApp once, so each iteration measures a
    // repeated initialization with 400 bundles.
    for (auto _ : state) {
        AssetsManager::InitApp();
        benchmark::DoNotOptimize(AssetsManager::DB().IsAvailable());
    }
}
BENCHMARK(IndexTwentyThousandAssets)->Unit(benchmark::kMillisecond);

// The baseline for IndexTwentyThousandAssets: inserts the same number of paths into a map of
// strings.
void InsertTwentyThousandStringsIntoAMap(benchmark::State& state) {
    for (auto _ : state) {
        std::unordered_map<std::string, std::string> map;
        // The paths have the same form as in Package: 123 gives "folder/number2/text23.txt".
        // Formatting them is part of the measured time.
        for (int i = 0; i < 20'000; ++i)
            map.emplace(fmt::format("asset://folder/number{}/text{}.txt", i / 50, i % 50), "text");
        benchmark::DoNotOptimize(map.size());
    }
}
BENCHMARK(InsertTwentyThousandStringsIntoAMap)->Unit(benchmark::kMillisecond);

}  // namespace

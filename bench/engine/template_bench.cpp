/*
 * Compares creating 200 nodes from a view template with copying 200 components directly. The
 * template text is generated and read once, before the timing starts, so that the loop measures
 * Instantiate() and Destroy() but not the parsing.
 */
#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/tasks/step.h"

using namespace engine;

namespace {

class Row : public Component {
  public:
    std::string text;
    Vector2 size;
    Color color;
    Ref<SceneObject> next;
    BOOST_DESCRIBE_CLASS(Row, (Component), (text, size, color, next), (), ())
};
COMPONENT(Row);

// Answers every search with null. The generated text names no assets, but Read() takes a source.
class NoAssets : public AssetSource {
    AssetRef<Asset> Find(std::string_view, const std::type_info&) override { return nullptr; }
};

constexpr int Nodes = 200;

void InstantiateTemplate(benchmark::State& state) {
    Engine engine;
    NoAssets assets;
    std::string text = "/Root\n";
    // Starts at 1 because the root is the first of the 200 nodes. For i = 2 it adds Row2 with the
    // text number2, the size [2, 2] and a reference to itself.
    for (int i = 1; i < Nodes; ++i)
        text +=
            fmt::format("  /Row{}\n    Row text=number{} size=[{}, 2] next=@Row{}\n", i, i, i, i);
    const auto view = ViewTemplate::Read(text, "rows", assets);
    for (auto _ : state) {
        (*view)->Instantiate().Destroy();
        // The step between two iterations is not part of the measured time.
        state.PauseTiming();
        Step(0);
        state.ResumeTiming();
    }
}
BENCHMARK(InstantiateTemplate);

// The baseline for InstantiateTemplate: copies the same number of objects with the same values, but
// without names, parents or calls of methods such as OnCreated().
void CopyComponentsDirectly(benchmark::State& state) {
    const Row row;
    for (auto _ : state) {
        std::vector<std::unique_ptr<Row>> rows;
        for (int i = 0; i < Nodes; ++i) rows.push_back(std::make_unique<Row>(row));
        benchmark::DoNotOptimize(rows);
    }
}
BENCHMARK(CopyComponentsDirectly);

}  // namespace

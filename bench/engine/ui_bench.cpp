/*
 * Measures two tasks on a large canvas: updating and drawing it after some of its texts change,
 * and finding the nodes at a point. Each has a baseline that does similar work on plain data. The
 * benchmarks that need a canvas build their own Panel before the loop, so that its construction is
 * not timed.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/step.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"

using namespace engine;

namespace {

constexpr int Rows = 200, NodesPerRow = 10, TextsPerRow = 3, Changes = 50;

// A large panel with 2,000 nodes, 600 of which are texts.
struct Panel {
    Panel() {
        SceneObject& canvas = SceneObject::Create("Canvas");
        canvas.AddComponent<Canvas>();
        for (int r = 0; r < Rows; ++r) AddRow(canvas, r);
        Step(0);
    }

    void AddRow(SceneObject& canvas, int r) {
        SceneObject& row = SceneObject::Create("Row", &canvas);
        row.AddComponent<Image>().cornerRadius = 8;
        Rectangle& place = *Rectangle::Of(row);
        place.sizeDelta = {700, 60};
        // There are only 20 different heights, so that rows cover each other: r = 0 gives -640, r
        // = 19 gives 576 and r = 20 gives -640 again. Ten rows lie at each height.
        place.anchoredPosition = {0, static_cast<float>(r % 20 - 10) * 64};
        HorizontalLayout& layout = row.AddComponent<HorizontalLayout>();
        layout.controlWidth = true;
        layout.spacing = 10;
        // Starts at 1 because the row itself counts as one of its ten nodes. The nodes 1 to 3 are
        // texts and 4 to 9 are images.
        for (int i = 1; i < NodesPerRow; ++i) {
            SceneObject& node = SceneObject::Create("Node", &row);
            if (i <= TextsPerRow) {
                texts.push_back(&node.AddComponent<Text>());
                texts.back()->text = "选手 123";
            } else {
                node.AddComponent<Image>();
                node.AddComponent<LayoutElement>().preferredWidth = 40;
            }
            Rectangle::Of(node)->sizeDelta = {40, 40};
        }
    }

    void ChangeTexts() {
        for (int i = 0; i < Changes; ++i) {
            texts[next]->text = "选手 " + std::to_string(++number);
            // 7 and 600 have no common factor, so all texts get their turn before one repeats,
            // which takes 12 calls of 50 changes. The first call changes the texts 0, 7, ... 343
            // and the second starts at 350.
            next = (next + 7) % texts.size();
        }
    }

    // Must stay the first member: it is created before the constructor's body adds objects, and
    // destroyed last.
    Engine engine;
    std::vector<Text*> texts;
    std::size_t next = 0;
    int number = 100;
};

void UpdateAndDrawCanvas(benchmark::State& state) {
    Panel panel;
    Batch batch;
    for (auto _ : state) {
        panel.ChangeTexts();
        batch.Clear();
        Screen::Overlay().Call(batch);
    }
    // The batch still holds the last frame here, because it is cleared at the start of an
    // iteration and not at the end.
    state.counters["vertices"] = static_cast<double>(batch.Vertices().size());
}
BENCHMARK(UpdateAndDrawCanvas)->Unit(benchmark::kMicrosecond);

// The baseline for UpdateAndDrawCanvas: moves and copies the same number of vertices with their
// indices.
void CopyVerticesDirectly(benchmark::State& state) {
    Panel panel;
    Batch source, target;
    Screen::Overlay().Call(source);
    for (auto _ : state) {
        target.Clear();
        target.Append(source, {{1, 0}, {0, 1}, {3, 4}, 0.5f});
        benchmark::DoNotOptimize(target);
    }
}
BENCHMARK(CopyVerticesDirectly)->Unit(benchmark::kMicrosecond);

void FindHits(benchmark::State& state) {
    Panel panel;
    std::vector<Hit> hits;
    for (auto _ : state) EventSystem::HitsAt({270, 480}, hits);
    state.counters["hits"] = static_cast<double>(hits.size());
}
BENCHMARK(FindHits)->Unit(benchmark::kMicrosecond);

// The baseline for FindHits: tests as many rectangles as the panel has nodes, one after the other.
// None of them contains the point, so the list stays empty and the time is that of the tests.
void SearchListOfRectangles(benchmark::State& state) {
    const std::vector<Rect> boxes(Rows * NodesPerRow, Rect{10, 10, 100, 100});
    std::vector<int> found;
    for (auto _ : state) {
        found.clear();
        for (std::size_t i = 0; i < boxes.size(); ++i)
            if (boxes[i].Contains({270, 480})) found.push_back(static_cast<int>(i));
        benchmark::DoNotOptimize(found);
    }
}
BENCHMARK(SearchListOfRectangles)->Unit(benchmark::kMicrosecond);

}  // namespace

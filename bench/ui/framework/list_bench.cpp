/*
 * Measures a frame of scrolling through a long list, once with UIVirtualList and once with
 * UIGridLayout, and the same page at rest as the baseline. Page builds the canvas, the scroll view
 * and a row that serves as the model for the cells. A benchmark adds its list to the scroll view,
 * sets the number of items and then lets Page::Scroll() move the content and run the frames.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/step.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/mask.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/framework/lists/ui_virtual_list.h"

using namespace engine;

namespace {

// A list that fills a screen of 540 x 960 pixels. Each row is a card with an image and three texts,
// as in a leaderboard.
struct Page {
    Page() {
        Screen::SetSize(540, 960);
        canvas.AddComponent<Canvas>();
        Fill(scroll.Object().GetOrAdd<Rectangle>(), {750, 1334});
        scroll.Object().AddComponent<Image>().color = {0.9f, 0.95f, 0.95f};
        scroll.Object().AddComponent<Mask>();
        scroll.content =
            &SceneObject::Create("Content", &scroll.Object()).AddComponent<Rectangle>();

        row.AddComponent<Image>().cornerRadius = 20;
        Fill(*Rectangle::Of(row), {700, 104});
        AddTo<Image>(-300, 76).color = {0.3f, 0.6f, 0.55f};
        // These become the children 1 to 3 of the row, after the image, which is child 0. The
        // benchmarks write the index into child 2, the text at x = 0, so the order of creation
        // matters.
        for (float x : {-160, 0, 220}) AddTo<Text>(x, 160).text = "选手 12345";
        // The row is only a model for the cells, so it is not shown itself.
        row.SetActive(false);
    }
    static void Fill(Rectangle& rectangle, Vector2 size) { rectangle.sizeDelta = size; }
    template <class T>
    T& AddTo(float x, float width) {
        T& part = SceneObject::Create("Part", &row).AddComponent<T>();
        part.Rectangle().anchoredPosition = {x, 0};
        part.Rectangle().sizeDelta = {width, 76};
        return part;
    }

    // Scrolls back and forth by about one and a half rows per frame.
    void Scroll(benchmark::State& state, bool isDrawn) {
        float speed = 170;
        for (auto _ : state) {
            // Moves the content first, so that the step below already works with the new position.
            const float at = scroll.content->anchoredPosition.y += speed;
            // Turns round near both ends. If the content is 10,400 high, the limit is 7,400: at
            // 7,480 the speed becomes -170 and the next position is 7,310. Content lower than
            // 4,000 would make the two ranges overlap, and the second condition would win.
            if (at < 1000) speed = 170;
            if (at > scroll.content->Height() - 3000) speed = -170;
            Step(1 / 60.0);
            if (isDrawn) benchmark::DoNotOptimize(Screen::Draw().pixels.data());
        }
        // The number of objects under the content, which shows whether it grows with the number of
        // items.
        state.counters["nodes"] = scroll.content->Object().ChildCount();
    }

    // The order of these members matters: the engine must exist before the objects, and the canvas
    // before its children. All of them are ready when the constructor's body runs.
    Engine engine;
    SceneObject& canvas = SceneObject::Create("Canvas");
    ScrollView& scroll = SceneObject::Create("List", &canvas).AddComponent<ScrollView>();
    SceneObject& row = SceneObject::Create("Row", &canvas);
};

void ScrollVirtualList(benchmark::State& state, bool isDrawn) {
    Page page;
    auto& list = page.scroll.Object().AddComponent<UIVirtualList>();
    list.itemPrefab = &page.row;
    double filled = 0;
    list.ItemProvideHandler = [&](SceneObject& row, int index) {
        row.Child(2).Get<Text>()->text = std::to_string(index);
        ++filled;
    };
    list.SetItemCount(static_cast<int>(state.range(0)));
    page.Scroll(state, isDrawn);
    // The library divides the total by the number of iterations, which gives the rows filled per
    // frame. Rows filled before the first frame are included.
    state.counters["filled"] = {filled, benchmark::Counter::kAvgIterations};
}
BENCHMARK_CAPTURE(ScrollVirtualList, not_drawn, false)
    ->Arg(100)
    ->Arg(10'000)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ScrollVirtualList, drawn, true)
    ->Arg(100)
    ->Arg(10'000)
    ->Unit(benchmark::kMicrosecond);

void ScrollGrid(benchmark::State& state) {
    Page page;
    auto& grid = page.scroll.Object().AddComponent<UIGridLayout>();
    grid.m_Size = {700, 104};
    GridCollection<Image, int> cells;
    // The values of the items are not used, only their number. The callback returns the rectangle
    // of the cell in both cases, but writes the text only when it is not a repaint.
    cells.Init(&grid.Content(), std::vector<int>(state.range(0)), [&](bool repaint, int index) {
        Image& cell = cells.Get(index, page.row);
        if (!repaint) cell.Object().Child(2).Get<Text>()->text = std::to_string(index);
        return &cell.Rectangle();
    });
    grid.Bind(&cells);
    grid.Restart();
    page.Scroll(state, true);
}
BENCHMARK(ScrollGrid)->Arg(10'000)->Unit(benchmark::kMicrosecond);

// The baseline for the benchmarks that scroll: draws the same page without scrolling it.
void DrawStill(benchmark::State& state) {
    Page page;
    auto& list = page.scroll.Object().AddComponent<UIVirtualList>();
    list.itemPrefab = &page.row;
    // No ItemProvideHandler is set, so the benchmark gives the rows no texts of their own.
    list.SetItemCount(10'000);
    for (auto _ : state) {
        Step(1 / 60.0);
        benchmark::DoNotOptimize(Screen::Draw().pixels.data());
    }
}
BENCHMARK(DrawStill)->Unit(benchmark::kMicrosecond);

}  // namespace

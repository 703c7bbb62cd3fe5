/*
 * Measures the software renderer with three loads: a 3D scene like a match, a page full of text,
 * and one image enlarged over most of the screen. Scenes and batches are built before the measured
 * loops, so only drawing counts. DrawMatch goes through the engine's Screen, while the other two
 * hand a finished Batch to a Raster that draws on their own texture. Copying a screen of pixels
 * serves as the baseline.
 */
#include <benchmark/benchmark.h>

#include <cstring>

#include "engine/draw/camera.h"
#include "engine/draw/font.h"
#include "engine/draw/light.h"
#include "engine/draw/line.h"
#include "engine/draw/raster.h"
#include "engine/draw/screen.h"
#include "engine/draw/shapes.h"
#include "engine/engine.h"

using namespace engine;

namespace {

// The y of both corners is the depth (z) in the scene, as the floor lies flat at height 0.
// Overlapping floors share this plane, so they need different orders.
void AddFloor(Vector2 from, Vector2 to, int order) {
    auto& floor = SceneObject::Create("Floor").AddComponent<PolygonShape>();
    floor.corners = {{from.x, 0, from.y}, {to.x, 0, from.y}, {to.x, 0, to.y}, {from.x, 0, to.y}};
    floor.sortingOrder = order;
}

void AddFigure(Vector3 place) {
    SceneObject& figure = SceneObject::Create("Figure");
    figure.Transform().SetPosition(place);
    auto& body = figure.AddComponent<SkinnedShape>();
    // Places the bones in four columns and four rows: bone 6 is in column 2 and row 1, at (0.3,
    // 0.4).
    for (int i = 0; i < 16; ++i) {
        SceneObject& bone = SceneObject::Create("Bone", &figure);
        bone.Transform().SetLocalPosition({i % 4 * 0.15f, i / 4 * 0.4f, 0});
        body.bones.push_back(&bone);
        // Connects each bone to the one a row below, such as 2 to 6, which gives 12 limbs. The
        // numbers are positions in body.bones, so the bones must be added in this order.
        if (i >= 4) body.limbs.push_back({i - 4, i, 0.1f, 0.08f, {}});
    }
    auto& shadow = figure.AddComponent<DiscShape>();
    shadow.soft = true;
    // Above the floors, whose orders are -9 to -7.
    shadow.sortingOrder = -1;
}

}  // namespace

// Draws about as much as a match shows, on a screen of 540 x 960 pixels.
static void DrawMatch(benchmark::State& state) {
    Engine engine;
    auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.Transform().SetPosition({0, 3.4f, -12.5f});
    camera.Transform().SetEuler({9, 0, 0});
    SceneObject::Create("Light").AddComponent<Light>();
    AddFloor({-40, -14}, {40, 30}, -9);
    AddFloor({-4, -8}, {4, 8}, -8);
    // Adds 13 thin lines across the court. Counting in a float is exact here, because all values
    // are whole numbers.
    for (float i = -6; i <= 6; ++i) AddFloor({-3, i}, {3, i + 0.05f}, -7);
    auto& net = SceneObject::Create("Net").AddComponent<GridShape>();
    net.size = {6, 0.75f};
    AddFigure({-1, 0, -4});
    AddFigure({1, 0, 4});
    auto& flight = SceneObject::Create("Flight").AddComponent<LineRenderer>();
    flight.startWidth = flight.endWidth = 0.1f;
    // An arc of about 50 points between the depths of the two figures, -4 and 4. It is highest in
    // the middle: t = 0.5 gives the height 8 * 0.5 * 0.5 = 2.
    for (float t = 0; t < 1; t += 0.02f) flight.points.push_back({t, 8 * t * (1 - t), 8 * t - 4});
    for (auto _ : state) benchmark::DoNotOptimize(Screen::Draw().pixels.data());
}
BENCHMARK(DrawMatch)->Unit(benchmark::kMicrosecond);

static void DrawText(benchmark::State& state) {
    Engine engine;
    Batch batch;
    // 60 lines of 16 pixels fill the page's height of 960. The text is added to the batch only
    // once, so the loop does not measure its layout.
    for (int line = 0; line < 60; ++line)
        AddText(&batch, *Font::Default(), {4, line * 16.0f},
                "The quick brown fox jumps over 羽毛球", 14, Color());
    Texture page(540, 960);
    Raster raster(page);
    for (auto _ : state) raster.Draw(batch);
}
BENCHMARK(DrawText)->Unit(benchmark::kMicrosecond);

// Draws a small image much larger, as the glow behind a reward. The screen has 1080 x 1920 pixels.
static void DrawEnlargedImage(benchmark::State& state) {
    Texture glow(192, 192), page(1080, 1920);
    std::ranges::fill(glow.pixels, 0x40404040);
    Batch batch;
    // The square is 1404 + 324 = 1728 pixels wide, 9 times the image's 192. It extends 324 pixels
    // beyond the page on the left and on the right, so the raster also has to clip it.
    batch.Quad(&glow, {{{-324, 96}, Color(), {0, 0}},
                       {{-324, 1824}, Color(), {0, 1}},
                       {{1404, 1824}, Color(), {1, 1}},
                       {{1404, 96}, Color(), {1, 0}}});
    Raster raster(page);
    for (auto _ : state) raster.Draw(batch);
}
BENCHMARK(DrawEnlargedImage)->Unit(benchmark::kMicrosecond)->UseRealTime();

// The baseline for DrawMatch: copies the pixels of a screen of 540 x 960 once.
static void CopyPixelsOfTheScreen(benchmark::State& state) {
    std::vector<std::uint32_t> from(540 * 960, 1), to(540 * 960);
    for (auto _ : state) {
        std::memcpy(to.data(), from.data(), from.size() * 4);
        benchmark::DoNotOptimize(to.data());
        // Makes the compiler treat the copied pixels as used, so that it cannot drop the repeated
        // copies.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(CopyPixelsOfTheScreen)->Unit(benchmark::kMicrosecond);

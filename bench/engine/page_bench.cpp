/*
 * Measures how long a complete page of the user interface takes to draw at two screen sizes, next
 * to a plain copy of as many pixels. The constructor of Page builds everything once, and the
 * measured loop then draws the unchanged page again and again. Its helpers build compound elements
 * from images and texts, all of which go through Add, where they are placed in their parent and
 * counted. Children are positioned relative to their element, so each kind of element can be
 * repeated anywhere on the page.
 */
#include <benchmark/benchmark.h>

#include <cstring>

#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/step.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

using namespace engine;

namespace {

// A page like those of the lobby: a background image, plates, tiles with shadows, icons, bars,
// badges and texts.
class Page {
  public:
    // The size applies only to the screen. The layout below uses the same coordinates for all
    // sizes, so the benchmarks differ in pixels but not in nodes.
    Page(int width, int height) {
        Screen::SetSize(width, height);
        canvas_.AddComponent<Canvas>();
        Image& stage = AddImage(canvas_, {0, 0, 1200, 1700}, Color());
        stage.sprite = MakePicture(750, 1334, 255);
        AddPlate({24, 32, 702, 98});
        for (const float x : {24.0f, 262.0f, 500.0f}) AddPlate({x, 142, 226, 52});
        // Two columns at the page's sides with four rows: tile 5 is on the right in row 5 / 2 = 2,
        // at y = 222 + 132 * 2 = 486. The division must stay one of integers, so that both tiles
        // of a row get the same y.
        for (int i = 0; i < 8; ++i)
            AddTile({i % 2 ? 622.0f : 24.0f, 222 + 132 * static_cast<float>(i / 2), 104, 116});
        for (int i = 0; i < 7; ++i) AddCell({24 + 102 * static_cast<float>(i), 800, 92, 92});
        for (int i = 0; i < 3; ++i) AddTile({24 + 239 * static_cast<float>(i), 926, 224, 92});
        AddMainButton({24, 1038, 702, 112});
        AddImage(canvas_, {0, 1202, 750, 180}, Color()).cornerRadius = 44;
        for (int i = 0; i < 5; ++i) AddTile({3 + 150 * static_cast<float>(i), 1206, 144, 120});
        // Runs one frame in which no time passes, so that the new objects have been through a step
        // before the first drawing.
        Step(0);
    }

    // The canvas itself is not counted. The page has 148 nodes: 4 plates of 5, 16 tiles of 6, 7
    // cells of 4, the main button with 2, and 2 single images.
    int Nodes() const { return nodes_; }

  private:
    static constexpr Color Night{0.07f, 0.19f, 0.23f, 0.9f}, Green{0.23f, 0.65f, 0.59f},
        DarkGreen{0.18f, 0.56f, 0.51f}, Red{0.88f, 0.29f, 0.31f};

    static AssetRef<Sprite> MakePicture(int width, int height, std::uint32_t alpha) {
        auto texture = std::make_shared<Texture>(width, height);
        // The alpha, from 0 to 255, goes into the top byte and also masks the pattern in the
        // lowest byte, which therefore never exceeds it. With alpha 200, pixel 30 gets 210 & 200 =
        // 192.
        for (std::size_t i = 0; i < texture->pixels.size(); ++i)
            texture->pixels[i] = alpha << 24 | (static_cast<std::uint32_t>(i) * 7 & alpha);
        return Sprite::Of(texture);
    }

    // Adds a graphic. Its position is relative to the upper left corner of the parent, with y down.
    template <class T>
    T& Add(SceneObject& parent, Rect place) {
        ++nodes_;
        T& graphic = SceneObject::Create("Node", &parent).AddComponent<T>();
        Rectangle& rectangle = graphic.Rectangle();
        // With both anchors at the same point, the parent's size does not stretch the graphic, and
        // sizeDelta is its actual size.
        rectangle.anchorMin = rectangle.anchorMax = rectangle.pivot = {0, 1};
        // The engine's y points up, so a place 16 below the parent's upper edge becomes -16.
        rectangle.anchoredPosition = {place.x, -place.y};
        rectangle.sizeDelta = {place.width, place.height};
        return graphic;
    }
    Image& AddImage(SceneObject& parent, Rect place, Color color) {
        Image& image = Add<Image>(parent, place);
        image.color = color;
        return image;
    }
    void AddText(SceneObject& parent, Rect place, const char* words, int size, Color color) {
        Text& text = Add<Text>(parent, place);
        text.text = words;
        text.fontSize = size;
        text.fontStyle = FontStyle::Bold;
        text.alignment = TextAlignment::MiddleCenter;
        text.color = color;
    }
    void AddPlate(Rect place) {
        Image& plate = AddImage(canvas_, place, Night);
        // Half the height makes the ends semicircles: 26 for a plate of 52.
        plate.cornerRadius = place.height / 2;
        AddImage(plate.Object(), {8, 6, 40, 40}, Color()).sprite = icon_;
        AddText(plate.Object(), {50, 0, 120, 52}, "12800", 26, Color());
        // Measured from the right edge, so that it fits plates of any width: 44 - 36 leaves a
        // margin of 8.
        Image& plus = AddImage(plate.Object(), {place.width - 44, 8, 36, 36}, DarkGreen);
        plus.cornerRadius = 18;
        AddText(plus.Object(), {0, 0, 36, 36}, "+", 26, Color());
    }
    void AddTile(Rect place) {
        Image& tile = AddImage(canvas_, place, Color());
        tile.cornerRadius = 28;
        tile.shadow = Shadow::Floating;
        tile.Object().AddComponent<Button>();
        AddImage(tile.Object(), {22, 12, 60, 60}, Color()).sprite = icon_;
        AddText(tile.Object(), {0, 76, 104, 30}, "新手礼", 22, Night);
        // Sticks out of the tile's corner, 12 above it and 38 - 24 = 14 to the right, so a tile
        // draws outside its own rectangle.
        Image& badge = AddImage(tile.Object(), {place.width - 24, -12, 38, 38}, Red);
        badge.cornerRadius = 19;
        badge.border = 4;
        AddText(badge.Object(), {0, 0, 38, 38}, "12", 20, Color());
        Image& bar = AddImage(tile.Object(), {10, 106, 84, 8}, Green);
        bar.cornerRadius = 4;
        bar.type = ImageType::Filled;
        // Fills 60% of the bar, about 50 of its 84 units.
        bar.fillAmount = 0.6f;
    }
    void AddCell(Rect place) {
        Image& cell = AddImage(canvas_, place, Color());
        cell.lowerColor = cell.borderColor = Green;
        cell.cornerRadius = 15;
        cell.border = 4;
        AddImage(cell.Object(), {16, 16, 60, 60}, Color()).sprite = icon_;
        Image& chip = AddImage(cell.Object(), {40, 60, 48, 28}, Night);
        chip.cornerRadius = 14;
        AddText(chip.Object(), {0, 0, 48, 28}, "x40", 20, Color());
    }
    void AddMainButton(Rect place) {
        Image& face = AddImage(canvas_, place, Green);
        face.lowerColor = face.lip = DarkGreen;
        face.cornerRadius = place.height / 2;
        face.border = 5;
        AddText(face.Object(), {0, 0, place.width, place.height}, "开始比赛", 46, Color());
    }

    // The order of these members matters. The engine must exist before the canvas is created and
    // is destroyed after the other members, and nodes_ is 0 before the constructor's body starts
    // counting.
    Engine engine_;
    SceneObject& canvas_ = SceneObject::Create("Canvas");
    AssetRef<Sprite> icon_ = MakePicture(128, 128, 200);
    int nodes_ = 0;
};

void DrawLobbyPage(benchmark::State& state) {
    Page page(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
    for (auto _ : state) benchmark::DoNotOptimize(Screen::Draw().pixels.data());
    state.counters["nodes"] = page.Nodes();
}
BENCHMARK(DrawLobbyPage)->Args({540, 960})->Args({1080, 2400})->Unit(benchmark::kMillisecond);

// The baseline for DrawLobbyPage: copies the pixels of a screen of the same size once.
void CopyPixelsOfThePage(benchmark::State& state) {
    // 518,400 pixels for the small screen and 2,592,000 for the large one, five times as many. The
    // second vector takes its size from the first, which has to be declared before it.
    std::vector<std::uint32_t> from(state.range(0) * state.range(1), 1), to(from.size());
    for (auto _ : state) {
        std::memcpy(to.data(), from.data(), from.size() * sizeof from[0]);
        benchmark::DoNotOptimize(to.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(CopyPixelsOfThePage)->Args({540, 960})->Args({1080, 2400})->Unit(benchmark::kMillisecond);

}  // namespace

/*
 * Draws batches of quads, triangles and pen shapes into small textures in memory and compares the
 * resulting pixels. A test fills a Batch, which only collects shapes, and then Raster::Draw()
 * changes the texture. Batches keep their shapes until they are cleared, so loops clear or
 * recreate them before the next case. Positions count from the bottom left, while the pixels of a
 * texture start with the top row. Where blending or smooth edges round, the tests allow small
 * differences; elsewhere they demand exact values.
 */
#include "engine/draw/raster.h"

#include <gmock/gmock.h>

#include <cmath>
#include <random>

#include "engine/draw/pen.h"

using namespace engine;

namespace {

// The bytes are opacity, blue, green and red, from the highest to the lowest. Tests that mask with
// 255 therefore read red.
constexpr std::uint32_t White = 0xFFFFFFFF, Black = 0xFF000000, Red = 0xFF0000FF;

// A black frame of 8 x 8 pixels.
struct RasterTest : testing::Test {
    RasterTest() { raster.Clear({0, 0, 0, 1}); }

    void Quad(Rect place, Color color, const Texture* picture = nullptr, Rect uv = {0, 0, 1, 1}) {
        // The corners go round from the bottom left over the top left. Positions and texture
        // coordinates must use the same order, or the picture is twisted.
        batch.Quad(picture, {{{place.x, place.y}, color, {uv.x, uv.y}},
                             {{place.x, place.Top()}, color, {uv.x, uv.Top()}},
                             {{place.Right(), place.Top()}, color, {uv.Right(), uv.Top()}},
                             {{place.Right(), place.y}, color, {uv.Right(), uv.y}}});
    }
    // Returns a pixel. The origin is at the bottom left.
    std::uint32_t At(int x, int y) const { return frame.pixels[(frame.height - 1 - y) * 8 + x]; }
    int Count(std::uint32_t pixel) const {
        return static_cast<int>(std::count(frame.pixels.begin(), frame.pixels.end(), pixel));
    }

    // The frame must be declared before the raster, which is constructed from it. Its top row
    // comes first, so At(1, 2) reads index (8 - 1 - 2) * 8 + 1 = 41.
    Texture frame{8, 8};
    Raster raster{frame};
    Batch batch;
};

}  // namespace

TEST_F(RasterTest, FillsWholePixelsFromTheBottomLeftCorner) {
    Quad({1, 2, 3, 1}, {1, 0, 0, 1});
    raster.Draw(batch);
    // The rectangle spans x from 1 to 4, and the right edge is excluded: pixels 1, 2 and 3 are
    // red.
    EXPECT_EQ(Count(Red), 3);
    EXPECT_EQ(At(1, 2), Red);
    EXPECT_EQ(At(3, 2), Red);
}

TEST_F(RasterTest, DrawsNothingOutsideTheClip) {
    batch.SetClip({2, 2, 2, 3});
    Quad({-100, -100, 1000, 1000}, Color());
    // A clip applies to what is added after it. This one has no width, so the second quad adds
    // nothing to the 2 * 3 = 6 pixels of the first.
    batch.SetClip({6, 6, 0, 5});
    Quad({0, 0, 8, 8}, Color());
    raster.Draw(batch);
    EXPECT_EQ(Count(White), 6);
    EXPECT_EQ(At(2, 2), White);
    EXPECT_EQ(At(3, 4), White);
}

// A stencil limits drawing to the inside or the outside of a round rectangle. Its edges are smooth:
// there, the new colour is blended with the old one.
TEST(Raster, SmoothsTheEdgesOfStencils) {
    constexpr int Size = 64;
    const Vector2 middle{32, 32};
    Texture picture(1, 1);
    picture.pixels = {White};
    const Rect all{0, 0, Size, Size};
    for (const Texture* texture : std::array<const Texture*, 2>{nullptr, &picture})
        for (const Vector2 right : {Vector2{1, 0}, Vector2{0.6f, 0.8f}})
            for (const bool isRing : {false, true}) {
                Batch batch;
                // With corners as large as half the side, the rectangle is a circle. Turning it
                // must not change the result, which is why the loops also try the direction (0.6,
                // 0.8), a vector of length 1.
                batch.AddStencil({middle, {20, 20}, 20, false, right});
                if (isRing) batch.AddStencil({middle, {15, 15}, 15, true, right});
                AddPicture(batch, texture, all, {0, 0, 1, 1}, Color());
                Texture frame(Size, Size);
                Raster raster(frame);
                raster.Clear({0, 0, 0, 1});
                raster.Draw(batch);
                for (int y = 0; y < Size; ++y)
                    for (int x = 0; x < Size; ++x) {
                        const float away = Length(Vector2{x + 0.5f, y + 0.5f} - middle);
                        // The edge fades over one pixel around the radius of 20: cover is 1 up to
                        // a distance of 19.5, 0.5 at 20 and 0 from 20.5. The hole of a ring does
                        // the opposite around 15.
                        float cover = Clamp01(20.5f - away);
                        if (isRing) cover *= 1 - Clamp01(15.5f - away);
                        // Rows aren't flipped here, because the shape is symmetric about the
                        // middle of the frame.
                        ASSERT_NEAR(frame.pixels[y * Size + x] & 255, 255 * cover, 2)
                            << x << ", " << y << (isRing ? " of a ring" : "");
                    }
            }
}

// If triangles share an edge, each pixel on the edge is drawn exactly once. This also applies where
// two threads share the work.
TEST(Raster, DrawsPixelsOfSharedEdgesOnce) {
    // Without a seed, the generator gives the same numbers in each run, so a failure can be
    // repeated.
    std::minstd_rand random;
    std::uniform_real_distribution<float> across(2, 14), up(10, 290);
    for (int round = 0; round < 50; ++round) {
        Texture frame(16, 300);
        Raster raster(frame);
        raster.Clear({0, 0, 0, 1});
        const Color half{1, 1, 1, 0.5f};
        const Vertex vertices[] = {{{0, 0}, half, {}},
                                   {{16, 0}, half, {}},
                                   {{16, 300}, half, {}},
                                   {{0, 300}, half, {}},
                                   {{across(random), up(random)}, half, {}}};
        // Four triangles around the inner point cover the whole frame. The second one turns the
        // other way round, so both directions are covered.
        const int indexes[] = {0, 1, 4, 4, 2, 1, 2, 3, 4, 0, 4, 3};
        Batch batch;
        batch.Triangles(nullptr, vertices, indexes);
        raster.Draw(batch);
        // Half opaque white drawn once on black gives 0x80. A pixel that is drawn twice would be
        // brighter, and one that is left out would stay black.
        ASSERT_THAT(frame.pixels, testing::Each(0xFF808080))
            << "middle at " << vertices[4].position.x << ", " << vertices[4].position.y;
    }
}

TEST_F(RasterTest, InterpolatesColorsBetweenCorners) {
    const Color left{0, 0, 0, 1}, right{1, 1, 1, 1};
    batch.Quad(nullptr,
               {{{0, 0}, left, {}}, {{0, 8}, left, {}}, {{8, 8}, right, {}}, {{8, 0}, right, {}}});
    // Colours are taken at the centres of pixels: column 0 expects 255 * 0.5 / 8, about 16, and
    // column 7 about 239.
    raster.Draw(batch);
    for (int x = 0; x < 8; ++x)
        for (int y = 0; y < 8; ++y)
            EXPECT_NEAR(static_cast<int>(At(x, y) & 255), 255 * (x + 0.5) / 8, 1.5);
}

TEST_F(RasterTest, CopiesUnscaledTexturesExactly) {
    Texture picture(2, 2);
    picture.pixels = {0xFF010101, 0xFF020202, 0xFF030303, 0xFF040404};
    // The result must be the same if the position is not a whole number of pixels.
    for (float shift : {0.0f, 0.3f, 0.49f}) {
        // Without this, the quads of earlier shifts would be drawn again. The shifts stay below
        // half a pixel, so the nearest whole position remains (3, 4).
        batch.Clear();
        Quad({3 + shift, 4 + shift, 2, 2}, Color(), &picture);
        raster.Clear({0, 0, 0, 1});
        raster.Draw(batch);
        EXPECT_EQ(At(3, 5), 0xFF010101);
        EXPECT_EQ(At(4, 5), 0xFF020202);
        EXPECT_EQ(At(3, 4), 0xFF030303);
        EXPECT_EQ(At(4, 4), 0xFF040404);
        // 64 pixels minus the 4 of the picture: nothing may spill onto neighbours.
        EXPECT_EQ(Count(Black), 60);
    }
}

// Textures that are enlarged much are scaled while they are drawn, others are copied.
TEST_F(RasterTest, ScalesTexturesAlikeWithAndWithoutACopy) {
    Texture picture(5, 4);
    for (int i = 0; i < 20; ++i) picture.pixels[i] = 0xFF000000 | (i * 0x1B3A5D & 0xFFFFFF);
    for (const int size : {400, 1000}) {
        batch.Clear();
        // Centres the quad on the frame, which shows only its middle 8 x 8 pixels. For 400, the
        // start is -196, so column 0 of the frame matches column 400 / 2 - 4 = 196 of the
        // stretched picture.
        const float side = static_cast<float>(size), start = 4 - side / 2;
        Quad({start, start, side, side}, Color(), &picture);
        raster.Draw(batch);
        const auto whole = picture.Stretched({{}, {5, 4}, size, size});
        for (int y = 0; y < 8; ++y)
            for (int x = 0; x < 8; ++x)
                ASSERT_EQ(frame.pixels[y * 8 + x],
                          whole->pixels[(y + size / 2 - 4) * size + x + size / 2 - 4])
                    << size << ": " << x << ", " << y;
    }
}

TEST_F(RasterTest, TintsAndBlendsTextures) {
    Texture picture(1, 1);
    // This is white with half opacity: the colours are multiplied by the opacity.
    picture.pixels = {0x80808080};
    Quad({0, 0, 4, 8}, {1, 0, 0, 1}, &picture);
    Quad({4, 0, 4, 8}, {1, 1, 1, 0.5f}, &picture);
    raster.Draw(batch);
    // Red is 0x80 from the picture plus nothing from the black frame, which stays opaque. In the
    // other half, the tint halves the opacity again, to about 0x40.
    EXPECT_EQ(At(1, 1), 0xFF000080);
    EXPECT_NEAR(At(5, 5) & 255, 0x40, 1);
    EXPECT_EQ(At(5, 5) >> 24, 0xFFu);
}

// Pixels are blended in groups of four, and the last ones of a row by themselves.
TEST_F(RasterTest, BlendsAllPixelsOfARowAlike) {
    constexpr std::uint32_t Back = 0xFF3366CC;
    for (const std::uint32_t alpha : {0u, 1u, 127u, 128u, 254u, 255u})
        for (const std::uint32_t pixel : {alpha * 0x01010101, alpha << 24 | alpha / 2})
            for (const Color tint : {Color(), Color{1, 0.5f, 0, 0.5f}}) {
                // Seven pixels make one group of four and three single ones, so both ways of
                // blending meet in a row.
                Texture picture(7, 1);
                picture.pixels.assign(7, pixel);
                frame.pixels.assign(64, Back);
                batch = {};
                Quad({0, 0, 7, 1}, tint, &picture);
                raster.Draw(batch);
                // The quad is at the bottom, which is the last row in memory. Its eighth pixel
                // lies outside the quad and must keep the old colour.
                const std::vector<std::uint32_t> row(frame.pixels.end() - 8, frame.pixels.end());
                const bool isOpaque = alpha == 255 && tint.a == 1;
                // Opaque pixels replace the background and transparent ones leave it. In between,
                // the exact rounding is left open, and the pixels only have to equal the first
                // one.
                const std::uint32_t expected = isOpaque ? pixel : alpha == 0 ? Back : row[0];
                EXPECT_THAT(std::span(row).first(7), testing::Each(expected));
                EXPECT_EQ(row[7], Back);
            }
}

TEST_F(RasterTest, AcceptsInfiniteAndNaNPositions) {
    const float endless = std::numeric_limits<float>::infinity(), none = std::nanf("");
    Texture picture(2, 2);
    // 1e30 is finite but far beyond the range of int, so converting it without a limit would be
    // undefined behaviour.
    for (float wrong : {endless, -endless, none, 1e30f}) {
        Quad({wrong, 0, 2, 2}, Color(), &picture);
        const Vertex vertices[] = {{{0, 0}, Color(), {}},
                                   {{wrong, 5}, Color({1, 0, 0, 1}), {1, 1}},
                                   {{5, wrong}, Color(), {wrong, 0}}};
        const int indexes[] = {0, 1, 2};
        batch.Triangles(nullptr, vertices, indexes);
        batch.Triangles(&picture, vertices, indexes);
    }
    // No pixels are compared: the test passes if drawing returns normally.
    raster.Draw(batch);
}

TEST(Pen, ShapesCoverTheirAreaPlusHalfAPixel) {
    // Adds up the opacity of the pixels, which gives the covered area in pixels. This relies on a
    // new texture being transparent, as the frame isn't cleared here.
    const auto ink = [](auto&& draw) {
        Texture frame(64, 64);
        Batch batch;
        draw(batch);
        Raster(frame).Draw(batch);
        double sum = 0;
        for (std::uint32_t pixel : frame.pixels) sum += (pixel >> 24) / 255.0;
        return sum;
    };
    const Color white;
    // The smooth edge makes each shape half a pixel larger on each side.
    EXPECT_NEAR(ink([&](Batch& b) {
                    FillEllipse(b, {32, 32}, {20, 20}, white, white);
                }),
                Pi * 20.5 * 20.5, 25);
    EXPECT_NEAR(ink([&](Batch& b) { FillRoundedRect(b, {10, 10, 40, 30}, 0, white); }), 41 * 31, 3);
    const auto line = [&](float width, float endWidth) {
        const StrokePoint points[] = {{{10, 20.5f}, width, white}, {{50, 20.5f}, endWidth, white}};
        return ink([&](Batch& b) { StrokeLine(b, points); });
    };
    // Lines, unlike the shapes above, must not gain ink from their smooth edges: a width of 1
    // gives 40, not 80. Lines thinner than a pixel have to become fainter instead.
    for (float width : {0.25f, 1.0f, 3.0f, 8.0f})
        EXPECT_NEAR(line(width, width), 40 * width, 1.5 * width);
    // The average width is (1 + 9) / 2 = 5.
    EXPECT_NEAR(line(1, 9), 40 * 5, 6) << "becomes wider";
    EXPECT_NEAR(line(9, 1), 40 * 5, 6) << "becomes thinner";
}

// If the ends are half circles, the centres of two corners coincide, except for rounding errors.
// These errors must not be visible.
TEST(Pen, FullyRoundedRectangleHasSmoothEnds) {
    for (int i = 0; i < 50; ++i) {
        const float size = 20 + 0.7f * static_cast<float>(i);
        const Rect place{3.1f, 7.3f, 2 * size, size};
        Batch batch;
        FillRoundedRect(batch, place, size, Color());
        for (const Vertex& vertex : batch.Vertices()) {
            const Vector2 left{place.x + size / 2, place.y + size / 2},
                right{left.x + size, left.y};
            // The nearest point on the line between the centres of the two half circles. From
            // there, the outline has the same distance everywhere, along the straight sides as
            // well as at the ends.
            const Vector2 nearest{std::clamp(vertex.position.x, left.x, right.x), left.y};
            // Visible vertices lie on the outline itself and transparent ones a pixel further out.
            // The fade between them adds the half pixel that the areas above include.
            const float rim = vertex.color.a > 0 ? 0.0f : 1.0f;
            EXPECT_NEAR(Length(vertex.position - nearest), size / 2 + rim, 0.1f);
        }
    }
}

/*
 * Scales a part of a texture to a target size, one row at a time, by blending the four nearest
 * pixels. The constructor finds the source columns once for all rows. Compute() then blends two
 * source rows, which Widen() has stretched and keeps for the next rows.
 */
#include "engine/draw/stretched_rows.h"

#include "engine/draw/pixel.h"

namespace engine {

StretchedRows::Neighbours StretchedRows::Nearest(float from, float to, int at, int count,
                                                 int size) {
    const float share = (static_cast<float>(at) + 0.5f) / static_cast<float>(count);
    // Positions are limited, because NaN and huge numbers can't be converted to int.
    constexpr float Far = 1e6f;
    const float position = std::max(-Far, std::min(Far, Lerp(from, to, share)));
    // Fixed point with 8 bits for the fraction; 128 is the half pixel to the centre of a source
    // pixel. Stretching 4 pixels to 8, target pixel 3 is at 1.75, which gives 320: pixel 1, with a
    // weight of 64 of 256 for pixel 2.
    const int fixed = static_cast<int>(position * 256) - 128;
    return {std::clamp(fixed >> 8, 0, size - 1), std::clamp((fixed >> 8) + 1, 0, size - 1),
            static_cast<std::uint32_t>(fixed & 255)};
}

StretchedRows::StretchedRows(const Texture& texture, const Texture::Stretch& stretch, int left,
                             int right)
    : texture_(texture), stretch_(stretch) {
    // `left` must not be greater than `right`.
    columns_.reserve(right - left);
    for (int x = left; x < right; ++x)
        columns_.push_back(Nearest(stretch.from.x, stretch.to.x, x, stretch.width, texture.width));
}

const std::uint32_t* StretchedRows::Widen(int row) {
    // Neighbouring rows use different slots, so the second row never overwrites the first. The
    // result is valid until another row with the same remainder is widened.
    WideRow& wide = wideRows_[row % 2];
    if (std::exchange(wide.number, row) == row) return wide.pixels.data();
    wide.pixels.resize(columns_.size());
    const std::uint32_t* const source = texture_.pixels.data() + row * texture_.width;
    std::uint32_t* pixel = wide.pixels.data();
    for (const Neighbours& column : columns_)
        *pixel++ = Mix(source[column.first], source[column.second], column.weightOfSecond);
    return wide.pixels.data();
}

void StretchedRows::Compute(int row, std::uint32_t* pixels) {
    const Neighbours rows =
        Nearest(stretch_.from.y, stretch_.to.y, row, stretch_.height, texture_.height);
    const int count = static_cast<int>(columns_.size());
    std::copy_n(Widen(rows.first), count, pixels);
    Blend(pixels, Widen(rows.second), count,
          [&](auto second, auto first) { return Mix(first, second, rows.weightOfSecond); });
}

}  // namespace engine

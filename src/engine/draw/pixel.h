// Arithmetic on pixels with premultiplied alpha. A pixel is a std::uint32_t. Most functions also
// accept FourPixels, so that the processor calculates four pixels at once.
#pragma once

#include <cstring>

#include "engine/draw/batch.h"

namespace engine {

using FourPixels [[gnu::vector_size(16)]] = std::uint32_t;

// To process two bytes of a pixel at once, each gets 16 bits: the even bytes (red and blue) in one
// integer, the odd bytes (green and alpha) in another.
constexpr std::uint32_t EvenBytes = 0x00FF00FF;

constexpr auto Even(auto pixel) {
    return pixel & EvenBytes;
}
constexpr auto Odd(auto pixel) {
    return pixel >> 8 & EvenBytes;
}
// Multiplies each 16-bit part by a weight in [0, 256]. FourPixels are multiplied as 16-bit numbers,
// because many processors have no instruction that multiplies several 32-bit numbers.
constexpr auto Times(auto parts, auto weight) {
    if constexpr (std::is_same_v<decltype(parts + weight), FourPixels>) {
        using Parts [[gnu::vector_size(16)]] = std::uint16_t;
        return (FourPixels)((Parts)(FourPixels{} + parts) *
                            (Parts)(FourPixels{} + (weight | weight << 16)));
    } else {
        return parts * weight;
    }
}
// Divides each 16-bit part by 256, rounding to the nearest, and packs the results into a pixel.
constexpr auto Narrow(auto even, auto odd) {
    constexpr std::uint32_t Half = 0x00800080;
    return Even((even + Half) >> 8) | ((odd + Half) & ~EvenBytes);
}

// Multiplies each byte by weight / 256.
constexpr auto Scale(auto pixel, auto weight) {
    return Narrow(Times(Even(pixel), weight), Times(Odd(pixel), weight));
}
constexpr auto Alpha(auto pixel) {
    return pixel >> 24;
}
// Maps [0, 255] to [0, 256], so that a fully opaque pixel stays fully opaque.
constexpr auto Weight(auto byte) {
    return byte + (byte >> 7);
}
constexpr auto Over(auto front, auto back) {
    return front + Scale(back, 256 - Weight(Alpha(front)));
}
// Multiplies two pixels byte by byte, where 255 stands for 1.
constexpr std::uint32_t Multiply(std::uint32_t a, std::uint32_t b) {
    std::uint32_t product = 0;
    for (int shift = 0; shift < 32; shift += 8)
        product |= ((a >> shift & 255) * Weight(b >> shift & 255) + 128) >> 8 << shift;
    return product;
}
constexpr auto Mix(auto a, auto b, std::uint32_t weightOfB) {
    const std::uint32_t weightOfA = 256 - weightOfB;
    return Narrow(Times(Even(a), weightOfA) + Times(Even(b), weightOfB),
                  Times(Odd(a), weightOfA) + Times(Odd(b), weightOfB));
}

constexpr std::uint32_t Premultiplied(Color32 color) {
    return Scale(color.r | color.g << 8 | color.b << 16, Weight(color.a)) |
           static_cast<std::uint32_t>(color.a) << 24;
}

// Replaces each pixel by blend(pixel of the source, pixel). blend() is mostly called with
// FourPixels.
template <class Function>
void Blend(std::uint32_t* pixels, const std::uint32_t* source, int count, Function&& blend) {
    int i = 0;
    for (; i + 4 <= count; i += 4) {
        FourPixels front, back;
        std::memcpy(&front, source + i, sizeof front);
        std::memcpy(&back, pixels + i, sizeof back);
        back = blend(front, back);
        std::memcpy(pixels + i, &back, sizeof back);
    }
    for (; i < count; ++i) pixels[i] = blend(source[i], pixels[i]);
}

}  // namespace engine

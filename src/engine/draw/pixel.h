// Arithmetic on pixels with premultiplied alpha. To process all four bytes of a pixel at once, each
// gets 16 bits of a 64-bit integer.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

constexpr std::uint64_t EveryByte = 0x00FF00FF00FF00FF;

// Converts 0xAABBGGRR to 0x00AA00GG00BB00RR.
constexpr std::uint64_t Spread(std::uint32_t pixel) {
    return (pixel | static_cast<std::uint64_t>(pixel) << 24) & EveryByte;
}
constexpr std::uint32_t Gather(std::uint64_t spread) {
    return static_cast<std::uint32_t>(spread | spread >> 24);
}

// Divides each 16-bit part by 256, rounding to the nearest, and packs the results into a pixel.
constexpr std::uint32_t Narrow(std::uint64_t product) {
    return Gather((product + 0x0080008000800080) >> 8 & EveryByte);
}

// Multiplies each byte by weight / 256.
constexpr std::uint32_t Scale(std::uint32_t pixel, std::uint32_t weight) {
    return Narrow(Spread(pixel) * weight);
}
constexpr std::uint32_t Alpha(std::uint32_t pixel) {
    return pixel >> 24;
}
// Maps [0, 255] to [0, 256], so that a fully opaque pixel stays fully opaque.
constexpr std::uint32_t Weight(std::uint32_t byte) {
    return byte + (byte >> 7);
}
constexpr std::uint32_t Over(std::uint32_t front, std::uint32_t back) {
    return front + Scale(back, 256 - Weight(Alpha(front)));
}
// Multiplies two pixels byte by byte, where 255 stands for 1.
constexpr std::uint32_t Multiply(std::uint32_t a, std::uint32_t b) {
    std::uint32_t product = 0;
    for (int shift = 0; shift < 32; shift += 8)
        product |= ((a >> shift & 255) * Weight(b >> shift & 255) + 128) >> 8 << shift;
    return product;
}
constexpr std::uint32_t Mix(std::uint32_t a, std::uint32_t b, std::uint32_t weightOfB) {
    return Narrow(Spread(a) * (256 - weightOfB) + Spread(b) * weightOfB);
}

constexpr std::uint32_t Premultiplied(Color32 color) {
    return Scale(color.r | color.g << 8 | color.b << 16, Weight(color.a)) |
           static_cast<std::uint32_t>(color.a) << 24;
}

}  // namespace engine

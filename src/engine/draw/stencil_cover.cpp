#include "engine/draw/stencil_cover.h"

namespace engine {
namespace {

// Limits a value to [low, high]. The order of std::max and std::min makes NaN become `high`.
float Limited(float value, float low, float high) {
    return std::max(low, std::min(high, value));
}
int Pixel(float position) {
    constexpr float Far = 1e6f;
    return static_cast<int>(Limited(position, -Far, Far));
}

}  // namespace

void StencilCover::Set(const Batch& batch, int stencil, int targetHeight) {
    shapes_.clear();
    for (; stencil != Batch::NoStencil; stencil = batch.Stencils()[stencil].outer)
        shapes_.emplace_back(batch.Stencils()[stencil], targetHeight);
}

std::uint32_t StencilCover::At(int x, int y) const {
    float cover = 1;
    for (const Shape& shape : shapes_)
        cover *= shape.At({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
    return static_cast<std::uint32_t>(cover * 256 + 0.5f);
}

StencilCover::Shape::Shape(const Batch::Stencil& stencil, int targetHeight)
    : center_{stencil.center.x, static_cast<float>(targetHeight) - stencil.center.y},
      half_(stencil.half),
      right_{stencil.right.x, -stencil.right.y},
      isHole_(stencil.isHole),
      isUpright_(std::abs(right_.y) < 0.001f) {
    if (isUpright_) {
        // Rounds to whole pixels, in the same way as the edges of rectangles are rounded.
        const auto edge = [](float position) { return std::ceil(position - 0.5f); };
        const Vector2 first{edge(center_.x - half_.x), edge(center_.y - half_.y)};
        const Vector2 last{edge(center_.x + half_.x), edge(center_.y + half_.y)};
        center_ = (first + last) * 0.5f;
        half_ = (last - first) * 0.5f;
    }
    radius_ = std::max(0.0f, std::min({stencil.radius, half_.x, half_.y}));
}

StencilCover::Part StencilCover::Shape::PartOf(int y) const {
    constexpr int Far = 1 << 24;
    if (!isUpright_) return {-Far, Far, Far, Far};
    const float down = std::abs(static_cast<float>(y) + 0.5f - center_.y);
    if (down > half_.y) return {Far, Far, Far, Far};
    const float intoCorner = std::max(0.0f, down - (half_.y - radius_));
    // Returns how far the shape extends from its center to the left and to the right in this row,
    // if its corners have this radius. The result is negative if the shape does not reach this row.
    const auto reach = [&](float radius) {
        const float square = radius * radius - intoCorner * intoCorner;
        return square > -0.01f ? half_.x - radius_ + std::sqrt(std::max(square, 0.0f)) : -1.0f;
    };
    const float shown = std::min(reach(radius_ + 0.5f), half_.x);
    const float full = std::min(reach(std::max(radius_ - 0.5f, 0.0f)) + 0.5f, half_.x);
    Part part{Pixel(std::floor(center_.x - shown)), Pixel(std::ceil(center_.x - full)),
              Pixel(std::floor(center_.x + full)), Pixel(std::ceil(center_.x + shown))};
    if (part.full >= part.rim) part.full = part.rim = part.to;
    return part;
}

float StencilCover::Shape::At(Vector2 pixel) const {
    const Vector2 from = pixel - center_;
    const Vector2 out{std::abs(Dot(from, right_)) - half_.x + radius_,
                      std::abs(Dot(from, {-right_.y, right_.x})) - half_.y + radius_};
    const float distance = Length(Vector2{std::max(out.x, 0.0f), std::max(out.y, 0.0f)}) +
                           std::min(std::max(out.x, out.y), 0.0f) - radius_;
    const float inside = Limited(0.5f - distance, 0, 1);
    return isHole_ ? 1 - inside : inside;
}

}  // namespace engine

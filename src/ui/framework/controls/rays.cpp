#include "ui/framework/controls/rays.h"

#include <cmath>

#include "engine/draw/pen.h"
#include "engine/scene/component_type.h"
#include "engine/ui/fingerprint.h"

using engine::Vector2;

COMPONENT(Rays);

std::uint64_t Rays::Hash() const {
    return engine::Fingerprint::Of(*this);
}

void Rays::Draw(engine::Batch& mesh) {
    // Near the middle, the rays would be thinner than their smooth edges.
    constexpr float Start = 10;
    const Vector2 middle = Rectangle().Rect().Center();
    const float end = Rectangle().Width() / 2;
    const float width = engine::Pi / static_cast<float>(count);
    for (int i = 0; i < count; ++i) {
        const auto corner = [&](int side, float distance) {
            const float angle = width * static_cast<float>(2 * i + side);
            return middle + Vector2(std::cos(angle), std::sin(angle)) * distance;
        };
        const std::array corners{corner(0, Start), corner(0, end), corner(1, end),
                                 corner(1, Start)};
        engine::FillPolygon(mesh, corners, Tinted());
    }
}

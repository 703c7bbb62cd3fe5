/*
 * Draws a rectangle with a hole in it, as geometry around the hole. AddWithHole() reads the hole's
 * place and size from the material's values, fills the area around its bounds with up to four
 * rectangles, and lets AddCorners() fill the corners if the hole is round.
 */
#include "engine/ui/hole.h"

#include "engine/draw/pen.h"

namespace engine {
namespace {

void AddRect(Batch& mesh, Vector2 low, Vector2 high, Color color) {
    // Skips empty strips, which occur where the hole reaches the edge.
    if (high.x > low.x && high.y > low.y)
        AddPicture(mesh, nullptr, {low.x, low.y, high.x - low.x, high.y - low.y}, {}, color);
}

// A hole with round corners is smaller than its rectangle. Fills the areas between the two.
void AddCorners(Batch& mesh, Vector2 low, Vector2 high, float radius, Color color) {
    const int perCorner = std::max(CircleCorners(radius) / 4, 4);
    for (int corner = 0; corner < 4; ++corner) {
        const float first = static_cast<float>(corner) * Pi / 2;
        // The corners run counterclockwise from the upper right, in step with the angle in
        // `first`.
        const Vector2 direction{corner == 0 || corner == 3 ? 1.0f : -1.0f,
                                corner < 2 ? 1.0f : -1.0f};
        const Vector2 tip{direction.x > 0 ? high.x : low.x, direction.y > 0 ? high.y : low.y};
        const Vector2 center = tip - direction * radius;
        const auto around = [&](int step) {
            const float angle =
                first + static_cast<float>(step) / static_cast<float>(perCorner) * Pi / 2;
            return Vertex{center + Vector2{std::cos(angle), std::sin(angle)} * radius, color, {}};
        };
        // A fan of triangles from the corner's tip to the arc.
        for (int step = 0; step < perCorner; ++step)
            mesh.Triangles(nullptr,
                           std::array{Vertex{tip, color, {}}, around(step), around(step + 1)},
                           std::array{0, 1, 2});
    }
}

}  // namespace

bool HasHole(const Material& material) {
    return material.values.contains("_Center") || material.values.contains("_MaxX");
}

void AddWithHole(Batch& mesh, const Rect& rect, const Material& material, Color color) {
    const Vector2 low{rect.x, rect.y}, high{rect.Right(), rect.Top()};
    const Vector4 at = material.GetVector("_Center");
    float radius = material.GetFloat("_Slider");
    Vector2 center{at.x, at.y};
    Vector2 half{material.GetFloat("_SliderX"), material.GetFloat("_SliderY")};
    if (radius > 0)
        half = {radius, radius};
    else
        radius = std::min({material.GetFloat("_Corner"), half.x, half.y});
    // These values are fractions of the rectangle and replace the centre and size from above. For
    // a width of 200, 0.25 to 0.75 gives a hole from 50 to 150.
    if (material.values.contains("_MaxX")) {
        const Vector2 size = high - low;
        const Vector2 min =
            low + size * Vector2{material.GetFloat("_MinX"), material.GetFloat("_MinY")};
        const Vector2 max =
            low + size * Vector2{material.GetFloat("_MaxX"), material.GetFloat("_MaxY")};
        center = (min + max) * 0.5f;
        half = (max - min) * 0.5f;
    }
    const auto inside = [&](Vector2 point) {
        return Vector2{std::clamp(point.x, low.x, high.x), std::clamp(point.y, low.y, high.y)};
    };
    const Vector2 min = inside(center - half), max = inside(center + half);
    // The lower and upper strips take the full width and the side strips only the height between
    // them. An overlap would show in a translucent colour.
    AddRect(mesh, low, {high.x, min.y}, color);
    AddRect(mesh, {low.x, max.y}, high, color);
    AddRect(mesh, {low.x, min.y}, {min.x, max.y}, color);
    AddRect(mesh, {max.x, min.y}, {high.x, max.y}, color);
    if (radius > 0) AddCorners(mesh, center - half, center + half, radius, color);
}

}  // namespace engine

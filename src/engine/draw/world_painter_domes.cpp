// The function of WorldPainter that draws domes, such as hair and hats.
#include "engine/draw/world_painter.h"

namespace engine {
namespace {

// The outline of the visible surface of a dome: a part of the outline of its ball, and the visible
// part of its edge, which is an ellipse. Both go from -1 to 1, and begin and end at the same
// points. All points are relative to the middle of the ball, whose radius is 1.
class DomeOutline {
  public:
    // up: the direction of the dome on the screen; towards: its component towards the camera
    DomeOutline(Vector2 up, float towards, float edge)
        : towards_(towards),
          edge_(edge),
          edgeRadius_(std::sqrt(1 - edge * edge)),
          sideways_(std::sqrt(std::max(1 - towards * towards, 1e-6f))),
          up_(Length(up) > 1e-4f ? up * (1 / Length(up)) : Vector2{0, 1}) {
        const auto angle = [](float numerator, float denominator) {
            if (std::abs(numerator) >= denominator) return numerator > 0 ? 0 : Pi;
            return std::acos(numerator / denominator);
        };
        ballAngle_ = angle(edge, sideways_);
        edgeAngle_ = angle(-edge * towards, edgeRadius_ * sideways_);
    }

    bool IsHidden() const { return ballAngle_ <= 0 && towards_ <= 0; }
    // Returns half of the visible part of the ball's outline, as an angle.
    float BallAngle() const { return ballAngle_; }
    bool IsEdgeVisible() const { return edgeAngle_ > 0; }

    Vector2 OnBall(float place) const {
        // The camera sees the dome from above, and no part of the outline of its ball.
        if (ballAngle_ <= 0) return Point(EdgeHeight(-1), 0);
        return Point(std::cos(place * ballAngle_), std::sin(place * ballAngle_));
    }
    Vector2 OnEdge(float place) const {
        // The edge is behind the ball.
        if (edgeAngle_ <= 0) return Point(-1, 0);
        return Point(EdgeHeight(std::cos(place * edgeAngle_)),
                     edgeRadius_ * std::sin(place * edgeAngle_));
    }

  private:
    float EdgeHeight(float cosine) const {
        return edge_ * sideways_ - edgeRadius_ * towards_ * cosine;
    }
    Vector2 Point(float height, float side) const {
        return up_ * height + Vector2{-up_.y, up_.x} * side;
    }

    const float towards_, edge_, edgeRadius_, sideways_;
    const Vector2 up_;
    float ballAngle_, edgeAngle_;  // half of each visible part
};

}  // namespace

void WorldPainter::Dome(const Ball& ball, Vector3 up, float edge, float width, Color color) {
    const Vector3 seen = view_.FromWorld(ball.middle);
    if (seen.z < view_.nearPlane || edge >= 1) return;
    const Vector2 middle = view_.ToScreen(seen);
    const float radius = ball.radius * view_.pixelsPerUnit / seen.z;
    const Vector2 onScreen{Dot(up, view_.right), Dot(up, view_.up)};
    const float towards = Dot(up, Normalized(view_.position - ball.middle));
    const DomeOutline outline(onScreen, towards, std::max(edge, -1.0f));
    if (outline.IsHidden()) return;
    // The rest of the dome, above a band.
    const DomeOutline rest(onScreen, towards, std::min(edge + width, 1.0f));
    const bool isBand = width > 0 && rest.IsEdgeVisible();

    const Color front = Shade(color, view_.forward * -1);
    const auto vertex = [&](Vector2 offset) {
        const float share = std::min(Length(offset), 1.0f);
        const Vector2 side = share > 0 ? offset * (1 / share) : Vector2();
        const Color outside = Shade(color, view_.right * side.x + view_.up * side.y);
        return Vertex{middle + offset * radius, Lerp(front, outside, share), {}};
    };
    const int columns =
        std::max(6, static_cast<int>(static_cast<float>(CircleCorners(radius)) * Roundness));
    std::vector<Vertex> vertices;
    std::vector<int> indexes;
    // Seen from the front, the lower end of hair is behind the head and the neck. Otherwise, it
    // would be a line around the jaw when the head leans back.
    constexpr float MaxAngle = 0.53f * Pi;
    float sides = 1;  // the share of the outline that is drawn in front of the head
    if (!isBand && sortAt_ && seen.z > *sortAt_ + 0.01f * ball.radius &&
        outline.BallAngle() > MaxAngle) {
        sides = MaxAngle / outline.BallAngle();
        const float first = 0.9f * sides;  // both parts overlap a little
        const int count = columns / 2;
        vertices.push_back(vertex({}));
        for (int i = 0; i <= count; ++i) {
            const float place =
                Lerp(first, 2 - first, static_cast<float>(i) / static_cast<float>(count));
            vertices.push_back(vertex(outline.OnBall(place > 1 ? place - 2 : place)));
            if (i > 0) indexes.insert(indexes.end(), {0, i, i + 1});
        }
        const auto inFront = std::exchange(sortAt_, seen.z + ball.radius);
        Add(0, nullptr, [&] {
            FadeOut(batch_, std::span(vertices).subspan(1));
            batch_.Triangles(nullptr, vertices, indexes);
        });
        sortAt_ = inFront;
        vertices.clear();
        indexes.clear();
    }
    // Rows of vertices from the outline of the ball to the edge of the dome.
    constexpr int Rows = 3;
    for (int i = 0; i <= columns; ++i) {
        const float place = sides * (2 * static_cast<float>(i) / static_cast<float>(columns) - 1);
        const Vector2 outer = isBand ? rest.OnEdge(place) : outline.OnBall(place);
        const Vector2 inner = outline.OnEdge(place);
        for (int row = 0; row < Rows; ++row)
            vertices.push_back(vertex(Lerp(outer, inner, static_cast<float>(row) / (Rows - 1))));
        if (i == 0) continue;
        for (int row = 1; row < Rows; ++row) {
            const int here = i * Rows + row, before = here - Rows;
            indexes.insert(indexes.end(), {before - 1, here - 1, here, before - 1, here, before});
        }
    }
    std::vector<Vertex> border;
    for (int i = 0; i <= columns; ++i) border.push_back(vertices[i * Rows]);
    for (int i = columns; i >= 0; --i) border.push_back(vertices[i * Rows + Rows - 1]);
    Add(seen.z, nullptr, [&] {
        FadeOut(batch_, border);
        batch_.Triangles(nullptr, vertices, indexes);
    });
}

}  // namespace engine

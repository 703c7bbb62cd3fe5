// Paints the world as one camera sees it. Things come in any order, in world coordinates; far ones
// end up below near ones.
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/pen.h"

namespace engine {

class Drawable;
class Light;

class WorldPainter {
  public:
    struct LinePoint {
        Vector3 position;
        float width;  // in the world
        Color color;
    };

    struct Ball {
        Vector3 middle;
        float radius;
    };

    // Square pictures on a cloth, each as high as it is between its first four balls: upper left
    // and right, lower left and right. The one at the back is seen as if through the cloth.
    struct Print {
        const Texture *front, *back;
    };

    void Begin(const CameraView& view, std::span<Light* const> lights);

    const CameraView& View() const { return view_; }

    // Whatever comes now belongs to this drawable.
    void Draw(Drawable& drawable);
    // Sorts what comes now as if it were there, until the next drawable; without it each piece is
    // sorted by its own middle.
    void SortAt(Vector3 place) { sortAt_ = view_.FromWorld(place).z; }

    // How a surface that faces there looks in this light.
    Color Shade(Color color, Vector3 normal) const;

    // A flat shape without dents, in its plain colour. Seen from both sides.
    void Polygon(std::span<const Vector3> corners, Color color);
    // An ellipse around a middle that reaches to middle + right and middle + up.
    void Ellipse(Vector3 middle, Vector3 right, Vector3 up, Color inside, Color edge);
    // Two balls and what is between them, shaded round. In the same place they are one.
    void Capsule(Vector3 from, float fromRadius, Vector3 to, float toRadius, Color color);
    // The same around any number of balls, as if a cloth were pulled tight around them.
    // With a print it is only that.
    void Wrap(std::span<const Ball> balls, Color color, const Print& print = {});
    void Line(std::span<const LinePoint> points);
    // A picture that always faces the camera; without one a soft dot.
    void Billboard(Vector3 middle, Vector2 size, Color color, const Texture* picture = nullptr);

    // Adds everything so far to the batch, from far to near.
    void Finish(Batch& batch);

  private:
    struct Piece {
        int order;
        float distance;
        Batch::Part part;
    };
    struct Sun {
        Vector3 direction;
        Color color;
    };

    // Runs what draws a piece, and remembers where it belongs.
    template <class Function>
    void Add(float distance, const Texture* texture, Function&& draw);

    CameraView view_;
    std::vector<Sun> suns_;
    Batch batch_;
    std::vector<Piece> pieces_;
    int order_ = 0;
    std::optional<float> sortAt_;
    float under_ = 0;
};

}  // namespace engine

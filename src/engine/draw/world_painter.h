// Draws the world as one camera sees it. Drawables add their shapes in any order, in world
// coordinates. Finish() sorts the shapes, so that near ones cover far ones.
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/pen.h"

namespace engine {

class Drawable;
class Light;

class WorldPainter {
  public:
    // With this share of the corners that CircleCorners() returns, a body still looks round.
    static constexpr float Roundness = 0.75f;

    struct LinePoint {
        Vector3 position;
        float width;  // in world units
        Color color;
    };

    struct Ball {
        Vector3 middle;
        float radius;
    };

    // Textures on the front and back of a wrap, which is a surface around several balls. As seen
    // from the body, the first four balls must be upper left, upper right, lower left and lower
    // right. Each texture is drawn as a square in the middle of these balls, as high as the wrap.
    // The texture on the back appears mirrored, like a print that is seen through the cloth.
    struct Print {
        const Texture *front, *back;
        // The corners of a convex area, counterclockwise. (0, 0) is the lower left corner of the
        // square, (1, 1) the upper right. If there are any, only the surface inside them is drawn,
        // without textures.
        std::span<const Vector2> part;
        bool isPartBehind;  // the part is only visible from behind
    };

    // Divides a wrap at its narrowest place. The surface is pulled tight around the balls above
    // that place, and around those below it. Both lists contain the balls of the waist itself.
    struct Waist {
        std::span<const int> above, below;  // indexes of balls
    };

    void Begin(const CameraView& view, std::span<Light* const> lights);

    const CameraView& View() const { return view_; }

    // Draws a component by calling its Draw(). The component's settings, such as sortingOrder,
    // decide how the shapes that Draw() adds are sorted.
    void Draw(Drawable& drawable);
    // Sorts everything that the current drawable adds from now on by this position. Without this
    // call, each shape is sorted by its own center.
    void SortAt(Vector3 position) { sortAt_ = view_.FromWorld(position).z; }

    // Returns the lit colour of a surface with this normal.
    Color Shade(Color color, Vector3 normal) const;

    // Draws a flat, convex polygon, visible from both sides. Lights do not change its colour.
    void Polygon(std::span<const Vector3> corners, Color color);
    // Draws an ellipse whose outline passes through middle + right and middle + up.
    void Ellipse(Vector3 middle, Vector3 right, Vector3 up, Color inside, Color edge);
    // Draws two balls and the surface around both, with round shading.
    void Capsule(Vector3 from, float fromRadius, Vector3 to, float toRadius, Color color);
    // Draws a surface that is pulled tight around any number of balls, with round shading. If there
    // is a print, only the print is drawn.
    void Wrap(std::span<const Ball> balls, Color color, const Print& print = {},
              const Waist& waist = {});
    // Draws the visible surface of the part of a ball above a plane. edge: the height of the plane
    // above the middle of the ball, as a share of its radius
    // width: if it is positive, draws only a band of this height above the plane, as the same share
    void Dome(const Ball& ball, Vector3 up, float edge, float width, Color color);
    void Line(std::span<const LinePoint> points);
    // Draws a texture that always faces the camera, or a soft dot if there is no texture.
    void Billboard(Vector3 middle, Vector2 size, Color color, const Texture* picture = nullptr);

    // Sorts everything and adds it to the batch, far parts first.
    void Finish(Batch& batch);

  private:
    struct Piece {
        int order;
        float distance;
        Batch::Part part;
    };
    struct LightSource {
        Vector3 direction;
        Color color;
    };

    // Calls draw() and stores the triangles that draw() adds as one piece, which is sorted as a
    // whole.
    template <class Function>
    void Add(float distance, const Texture* texture, Function&& draw) {
        const int first = static_cast<int>(batch_.Indexes().size());
        draw();
        const int count = static_cast<int>(batch_.Indexes().size()) - first;
        if (count > 0)
            pieces_.push_back(
                {order_, sortAt_.value_or(distance) + under_, {texture, first, count}});
    }

    CameraView view_;
    std::vector<LightSource> lights_;
    Batch batch_;
    std::vector<Piece> pieces_;
    int order_ = 0;
    std::optional<float> sortAt_;
    float under_ = 0;
};

}  // namespace engine

// A list of textured triangles to draw. Later triangles cover earlier ones. Positions are pixels
// with y up. Consecutive triangles with the same texture, clip and stencil form a run.
#pragma once

#include <span>

#include "engine/draw/texture.h"

namespace engine {

struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    Color32() = default;
    Color32(Color c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}

  private:
    static std::uint8_t Byte(float value) {
        return static_cast<std::uint8_t>(Clamp01(value) * 255 + 0.5f);
    }
};

struct Vertex {
    Vector2 position;
    Color32 color;
    Vector2 uv;  // 0 to 1 from the bottom left corner of the texture
};

class Batch {
  public:
    static constexpr int NoStencil = -1;

    struct Run {
        const Texture* texture;  // null: plain colour
        Rect clip;               // nothing outside is drawn; a negative width means no clip
        int stencil;
        int firstIndex, indexCount;
    };
    struct Placement {
        Vector2 x{1, 0}, y{0, 1}, move;
        float alpha = 1;

        Vector2 operator*(Vector2 point) const { return x * point.x + y * point.y + move; }
    };
    // Shows only what lies inside a rectangle with round corners, or only what lies outside it.
    struct Stencil {
        Vector2 center, half;
        float radius = 0;
        bool isHole = false;
        Vector2 right{1, 0};    // the direction of its width, as a vector of length 1
        int outer = NoStencil;  // another stencil that also applies

        void Place(const Placement& placement);
    };

    void Clear();
    void SetClip(const Rect& clip) { clip_ = clip; }
    // Adds a stencil within the current one and makes it the current one. Returns its number for
    // SetStencil().
    int AddStencil(Stencil stencil);
    void SetStencil(int number) { stencil_ = number; }
    // Adds triangles. Each group of three indexes selects the corners of a triangle from these
    // vertices.
    void Triangles(const Texture* texture, std::span<const Vertex> vertices,
                   std::span<const int> indexes);
    void Quad(const Texture* texture, const Vertex (&corners)[4]);
    // A group of triangles in another batch, for Append().
    struct Part {
        const Texture* texture;
        int firstIndex, indexCount;
    };
    // Appends these parts of another batch, in the given order.
    void Append(const Batch& other, std::span<const Part> parts);
    // Appends another batch, which is moved and faded by `placement`. The current clip replaces the
    // clips of the other batch.
    void Append(const Batch& other, const Placement& placement);

    // Returns whether a single opaque rectangle covers the area from (0, 0) to this size, so that
    // everything below it is hidden.
    bool Hides(Vector2 size) const;

    const std::vector<Vertex>& Vertices() const { return vertices_; }
    const std::vector<int>& Indexes() const { return indexes_; }
    const std::vector<Run>& Runs() const { return runs_; }
    const std::vector<Stencil>& Stencils() const { return stencils_; }

  private:
    Run& RunFor(const Texture* texture);

    std::vector<Vertex> vertices_;
    std::vector<int> indexes_;
    std::vector<Run> runs_;
    std::vector<Stencil> stencils_;
    Rect clip_{0, 0, -1, -1};
    int stencil_ = NoStencil;
};

}  // namespace engine

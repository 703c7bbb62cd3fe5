// Computes how much of each pixel the stencils of a batch leave visible.
#pragma once

#include "engine/draw/pixel.h"

namespace engine {

class StencilCover {
  public:
    // Selects a stencil and all outer stencils that also apply, for a target of this height in
    // pixels.
    void Set(const Batch& batch, int stencil, int targetHeight);

    // Calls draw(left, right) for the visible pixels of a row, then blends partly visible ones with
    // their previous colour. Rows count from the top.
    template <class Function>
    void Draw(std::uint32_t* row, int y, int left, int right, Function&& draw) const {
        if (shapes_.empty()) return draw(left, right);
        Part part{left, left, right, right}, hole{right, right, right, right};
        for (const Shape& shape : shapes_) {
            const Part own = shape.PartOf(y);
            if (!shape.IsHole())
                part = Intersection(part, own);
            else if (hole.from == right)
                hole = own;
            else  // a second hole: each pixel of the row has to be checked
                part = Intersection(part, {left, right, right, right});
        }
        // Draws the parts on the left and on the right of the hole.
        DrawPart(row, y, Intersection(part, {left, left, hole.from, hole.full}), draw);
        DrawPart(row, y, Intersection(part, {hole.rim, hole.to, right, right}), draw);
    }

  private:
    // A part of a row: fully visible in [full, rim), partly visible in [from, full) and [rim, to).
    struct Part {
        int from, full, rim, to;
    };
    static Part Intersection(const Part& a, const Part& b) {
        const int from = std::max(a.from, b.from), full = std::max(a.full, b.full);
        const int rim = std::min(a.rim, b.rim), to = std::max(std::min(a.to, b.to), from);
        if (full >= rim) return {from, to, to, to};
        return {from, full, rim, to};
    }

    class Shape {
      public:
        Shape(const Batch::Stencil& stencil, int targetHeight);
        bool IsHole() const { return isHole_; }
        // Returns the part of a row that is inside the shape. For a hole, this is the part inside
        // the hole.
        Part PartOf(int y) const;
        float At(Vector2 pixel) const;

      private:
        Vector2 center_, half_, right_;
        float radius_;
        bool isHole_, isUpright_;
    };

    template <class Function>
    void DrawPart(std::uint32_t* row, int y, const Part& part, Function&& draw) const {
        DrawRim(row, y, part.from, part.full, draw);
        if (part.full < part.rim) draw(part.full, part.rim);
        DrawRim(row, y, part.rim, part.to, draw);
    }
    template <class Function>
    void DrawRim(std::uint32_t* row, int y, int left, int right, Function&& draw) const {
        constexpr int BlockSize = 64;
        std::uint32_t previous[BlockSize];
        for (int next = left; left < right; left = next) {
            next = std::min(left + BlockSize, right);
            std::copy(row + left, row + next, previous);
            draw(left, next);
            for (int x = left; x < next; ++x) row[x] = Mix(previous[x - left], row[x], At(x, y));
        }
    }
    // Returns the visible share of a pixel, from 0 to 256.
    std::uint32_t At(int x, int y) const;

    std::vector<Shape> shapes_;
};

}  // namespace engine

// How much of each pixel the stencils of a batch let through.
#pragma once

#include "engine/draw/pixel.h"

namespace engine {

class StencilCover {
  public:
    // That stencil and those around it, on a target of that height.
    void Set(const Batch& batch, int stencil, int targetHeight);

    // Calls draw(left, right) for the pixels of a row that show, and mixes those at the rims with
    // what was there before. Rows count from the top.
    template <class Function>
    void Draw(std::uint32_t* row, int y, int left, int right, Function&& draw) const {
        if (shapes_.empty()) return draw(left, right);
        Part part{left, left, right, right}, hole{right, right, right, right};
        for (const Shape& shape : shapes_) {
            const Part own = shape.PartOf(y);
            if (!shape.IsHole())
                part = Both(part, own);
            else if (hole.from == right)
                hole = own;
            else
                part = Both(part, {left, right, right, right});  // has to look at every pixel
        }
        // On both sides of the hole.
        DrawPart(row, y, Both(part, {left, left, hole.from, hole.full}), draw);
        DrawPart(row, y, Both(part, {hole.rim, hole.to, right, right}), draw);
    }

  private:
    // Of a row: where it begins to show, where fully, where no longer, and where not at all.
    struct Part {
        int from, full, rim, to;
    };
    static Part Both(const Part& a, const Part& b) {
        const int from = std::max(a.from, b.from), full = std::max(a.full, b.full);
        const int rim = std::min(a.rim, b.rim), to = std::max(std::min(a.to, b.to), from);
        if (full >= rim) return {from, to, to, to};
        return {from, full, rim, to};
    }

    class Shape {
      public:
        Shape(const Batch::Stencil& stencil, int targetHeight);
        bool IsHole() const { return isHole_; }
        // Of what lies inside.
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
        constexpr int Most = 64;
        std::uint32_t behind[Most];
        for (int next = left; left < right; left = next) {
            next = std::min(left + Most, right);
            std::copy(row + left, row + next, behind);
            draw(left, next);
            for (int x = left; x < next; ++x) row[x] = Mix(behind[x - left], row[x], At(x, y));
        }
    }
    // 0 to 256.
    std::uint32_t At(int x, int y) const;

    std::vector<Shape> shapes_;
};

}  // namespace engine

#include "engine/draw/raster.h"

#include <bit>

#include "engine/draw/stencil_cover.h"
#include "engine/draw/stretched_rows.h"
#include "engine/tasks/parallel.h"

namespace engine {
namespace {

// Returns the first pixel whose center lies after an edge. The pixels between two edges are
// [FirstPixel(a), FirstPixel(b)).
int FirstPixel(float edge) {
    constexpr float Far = 1e6f;  // std::min and std::max turn NaN into Far
    const float position = std::max(-Far, std::min(Far, edge)) + 0.5f;
    const int whole = static_cast<int>(position);
    return whole - (position < static_cast<float>(whole));  // faster than std::floor
}

// Converts pixels of a texture to 1/65536 pixels. The result is unsigned because it may overflow
// after the last drawn pixel, which is undefined behaviour for signed integers.
std::uint32_t Fixed(float position) {
    return static_cast<std::uint32_t>(static_cast<std::int64_t>(position * 65536));
}
int Coarse(std::uint32_t fixed) {
    return static_cast<int>(fixed) >> 8;
}

// The part of the target that may be drawn on; rows count from the top.
struct Window {
    Texture& target;
    const StencilCover& cover;
    int left = 0, top = 0, right = target.width, bottom = target.height;

    void Clip(const Rect& clip) {
        if (clip.width < 0) return;
        left = std::max(left, FirstPixel(clip.x));
        right = std::min(right, FirstPixel(clip.Right()));
        top = std::max(top, FirstPixel(target.height - clip.Top()));
        bottom = std::min(bottom, FirstPixel(target.height - clip.y));
    }
    std::uint32_t* Row(int y) const { return target.pixels.data() + y * target.width; }
    // Calls draw(row, left, right) for the visible parts of a row.
    template <class Function>
    void Draw(int y, int left, int right, Function&& draw) const {
        std::uint32_t* row = Row(y);
        cover.Draw(row, y, left, right, [&](int from, int to) { draw(row, from, to); });
    }
};

struct Corner {
    float x, y;  // in pixels from the top left corner
    std::uint32_t color;
    float u, v;  // in pixels of the texture from its top left corner
};

void Fill(std::uint32_t* pixels, int count, std::uint32_t color) {
    if (Alpha(color) == 255)
        std::fill_n(pixels, count, color);
    else if (Alpha(color) > 0)
        Blend(pixels, pixels, count, [&](auto, auto back) { return Over(color, back); });
}

// A colour that changes evenly along a row.
class Gradient {
  public:
    Gradient(std::uint32_t first, std::uint32_t last, int count)
        : even_(Start(Even(first))), odd_(Start(Odd(first))) {
        // From pixel to pixel, each of the four bytes of the colour changes by its own step. The
        // steps of two bytes are in one integer, so that a single addition is enough for both.
        const float perPixel = 256.0f / static_cast<float>(std::max(count - 1, 1));
        const auto step = [&](int shift) {
            const int change =
                static_cast<int>(last >> shift & 255) - static_cast<int>(first >> shift & 255);
            return static_cast<std::uint32_t>(
                static_cast<int>(static_cast<float>(change) * perPixel));
        };
        evenStep_ = step(0) + (step(16) << 16);
        oddStep_ = step(8) + (step(24) << 16);
    }
    std::uint32_t Next() {
        const std::uint32_t color = Even(even_ >> 8) | (odd_ & ~EvenBytes);
        even_ += evenStep_;
        odd_ += oddStep_;
        return color;
    }
    // Calls draw(index, colors) for four pixels at a time. Returns how many pixels were drawn.
    template <class Function>
    int EachFour(int count, Function&& draw) {
        if (count < 4) return 0;
        const auto fourFrom = [](std::uint32_t first, std::uint32_t step) {
            return FourPixels{first, first + step, first + 2 * step, first + 3 * step};
        };
        FourPixels even = fourFrom(even_, evenStep_), odd = fourFrom(odd_, oddStep_);
        int i = 0;
        for (; i + 4 <= count; i += 4, even += 4 * evenStep_, odd += 4 * oddStep_)
            draw(i, Even(even >> 8) | (odd & ~EvenBytes));
        even_ = even[0];
        odd_ = odd[0];
        return i;
    }

  private:
    static std::uint32_t Start(std::uint32_t bytes) { return bytes << 8 | 0x00800080; }

    std::uint32_t even_, odd_, evenStep_, oddStep_;
};

// Mixes the four pixels nearest to a position, which is in 1/256 pixels.
std::uint32_t Sample(const Texture& texture, int u, int v) {
    u -= 128;
    v -= 128;
    const auto x = [&](int x) { return std::clamp(x, 0, texture.width - 1); };
    const auto row = [&](int y) {
        return texture.pixels.data() + std::clamp(y, 0, texture.height - 1) * texture.width;
    };
    const std::uint32_t *upper = row(v >> 8), *lower = row((v >> 8) + 1);
    const int left = x(u >> 8), right = x((u >> 8) + 1), mix = u & 255;
    // Prints on clothes are mostly transparent.
    if ((upper[left] | upper[right] | lower[left] | lower[right]) == 0) return 0;
    return Mix(Mix(upper[left], upper[right], mix), Mix(lower[left], lower[right], mix), v & 255);
}

void FillGradient(std::uint32_t* pixels, int count, std::uint32_t first, std::uint32_t last) {
    if (first == last) return Fill(pixels, count, first);
    if (count == 2) {  // faster than a Gradient; smooth edges have many rows of two pixels
        pixels[0] = Over(first, pixels[0]);
        pixels[1] = Over(last, pixels[1]);
        return;
    }
    Gradient color(first, last, count);
    if (Alpha(first & last) == 255) {
        const int done = color.EachFour(
            count, [&](int i, FourPixels front) { std::memcpy(pixels + i, &front, sizeof front); });
        for (int i = done; i < count; ++i) pixels[i] = color.Next();
    } else {
        const int done = color.EachFour(count, [&](int i, FourPixels front) {
            FourPixels back;
            std::memcpy(&back, pixels + i, sizeof back);
            front = Over(front, back);
            std::memcpy(pixels + i, &front, sizeof front);
        });
        for (int i = done; i < count; ++i) pixels[i] = Over(color.Next(), pixels[i]);
    }
}

// A value that is known at three corners and changes linearly between them.
struct Slope {
    float atOrigin, alongX, alongY;

    float At(float x, float y) const { return atOrigin + alongX * x + alongY * y; }
};

class Triangle {
  public:
    Triangle(const Corner& a, const Corner& b, const Corner& c)
        : a_(a), abX_(b.x - a.x), abY_(b.y - a.y), acX_(c.x - a.x), acY_(c.y - a.y) {
        const float area = abX_ * acY_ - acX_ * abY_;
        perArea_ = area != 0 ? 1 / area : 0;
    }

    Slope Between(float a, float b, float c) const {
        const float ab = b - a, ac = c - a;
        const float alongX = (ab * acY_ - ac * abY_) * perArea_;
        const float alongY = (ac * abX_ - ab * acX_) * perArea_;
        return {a - alongX * a_.x - alongY * a_.y, alongX, alongY};
    }

  private:
    const Corner& a_;
    float abX_, abY_, acX_, acY_, perArea_;
};

// The slopes of all four bytes of a colour. Each loop does one simple operation, so that the
// compiler can process the four bytes at once.
class ColorSlopes {
  public:
    ColorSlopes(const Triangle& triangle, const Corner& a, const Corner& b, const Corner& c) {
        for (int i = 0; i < 4; ++i) {
            const auto byte = [i](const Corner& corner) {
                return static_cast<float>(corner.color >> i * 8 & 255);
            };
            const Slope slope = triangle.Between(byte(a), byte(b), byte(c));
            atOrigin_[i] = slope.atOrigin + 0.5f;
            alongX_[i] = slope.alongX;
            alongY_[i] = slope.alongY;
        }
    }
    std::uint32_t At(float x, float y) const {
        std::array<float, 4> exact;
        std::array<int, 4> bytes;
        for (int i = 0; i < 4; ++i) exact[i] = atOrigin_[i] + alongX_[i] * x + alongY_[i] * y;
        for (int i = 0; i < 4; ++i) exact[i] = std::max(exact[i], 0.0f);
        for (int i = 0; i < 4; ++i) exact[i] = std::min(exact[i], 255.0f);
        for (int i = 0; i < 4; ++i) bytes[i] = static_cast<int>(exact[i]);
        return static_cast<std::uint32_t>(bytes[0] | bytes[1] << 8 | bytes[2] << 16) |
               static_cast<std::uint32_t>(bytes[3]) << 24;
    }

  private:
    std::array<float, 4> atOrigin_, alongX_, alongY_;
};

// Calls function(row, y, left, right) for each part of a row that the triangle covers.
template <class Function>
void EachRow(const Window& window, const Corner& a, const Corner& b, const Corner& c,
             Function&& function) {
    // Sorting the corners ensures that two triangles share no pixel along their common edge and
    // leave none out.
    const Corner* sorted[] = {&a, &b, &c};
    const auto above = [](const Corner* a, const Corner* b) {
        return a->y < b->y || (a->y == b->y && a->x < b->x);
    };
    if (above(sorted[1], sorted[0])) std::swap(sorted[0], sorted[1]);
    if (above(sorted[2], sorted[1])) std::swap(sorted[1], sorted[2]);
    if (above(sorted[1], sorted[0])) std::swap(sorted[0], sorted[1]);
    const auto [top, middle, bottom] = sorted;

    struct Edge {
        Edge(const Corner& from, const Corner& to)
            : x(from.x), y(from.y), perRow(to.y > from.y ? (to.x - from.x) / (to.y - from.y) : 0) {}
        float At(float row) const { return x + (row - y) * perRow; }
        float x, y, perRow;
    };
    const Edge longEdge(*top, *bottom);
    const float leftmost = static_cast<float>(window.left);
    const float rightmost = static_cast<float>(window.right);
    // Does the same as FirstPixel(), but faster, because positions in the window are never
    // negative.
    const auto pixel = [&](float edge) {
        return static_cast<int>(std::max(leftmost, std::min(rightmost, edge)) + 0.5f);
    };
    const auto rows = [&](const Corner& from, const Corner& to) {
        const int first = std::max(FirstPixel(from.y), window.top);
        const int last = std::min(FirstPixel(to.y), window.bottom);
        if (first >= last) return;  // saves the division in Edge()
        const Edge edge(from, to);
        for (int y = first; y < last; ++y) {
            const float middleOfRow = static_cast<float>(y) + 0.5f;
            const float longEdgeX = longEdge.At(middleOfRow), edgeX = edge.At(middleOfRow);
            const int left = pixel(std::min(longEdgeX, edgeX)),
                      right = pixel(std::max(longEdgeX, edgeX));
            if (left < right)
                window.Draw(y, left, right, [&](std::uint32_t* row, int from, int to) {
                    function(row, y, from, to);
                });
        }
    };
    rows(*top, *middle);
    rows(*middle, *bottom);
}

void DrawTriangle(const Window& window, const Texture* texture, const Corner& a, const Corner& b,
                  const Corner& c) {
    // Skips triangles beside the window, and those that are too narrow to contain the center of a
    // pixel. Smooth edges and distant objects have many of them.
    const int first = std::max(FirstPixel(std::min({a.x, b.x, c.x})), window.left);
    const int last = std::min(FirstPixel(std::max({a.x, b.x, c.x})), window.right);
    if (first >= last) return;
    const bool flat = a.color == b.color && b.color == c.color;
    if (!texture && flat) {
        EachRow(window, a, b, c, [&](std::uint32_t* pixels, int, int left, int right) {
            Fill(pixels + left, right - left, a.color);
        });
        return;
    }
    const Triangle triangle(a, b, c);
    const ColorSlopes colors(triangle, a, b, c);
    if (!texture) {
        EachRow(window, a, b, c, [&](std::uint32_t* pixels, int y, int left, int right) {
            const float row = static_cast<float>(y) + 0.5f;
            const std::uint32_t first = colors.At(static_cast<float>(left) + 0.5f, row);
            if (right - left == 1) {  // faster; smooth edges have many rows of one pixel
                if (Alpha(first) > 0) pixels[left] = Over(first, pixels[left]);
                return;
            }
            FillGradient(pixels + left, right - left, first,
                         colors.At(static_cast<float>(right) - 0.5f, row));
        });
        return;
    }
    const Slope u = triangle.Between(a.u, b.u, c.u), v = triangle.Between(a.v, b.v, c.v);
    const std::uint32_t uStep = Fixed(u.alongX), vStep = Fixed(v.alongX);
    EachRow(window, a, b, c, [&](std::uint32_t* pixels, int y, int left, int right) {
        const float x = static_cast<float>(left) + 0.5f, row = static_cast<float>(y) + 0.5f;
        Gradient color(colors.At(x, row), colors.At(static_cast<float>(right) - 0.5f, row),
                       right - left);
        std::uint32_t uNow = Fixed(u.At(x, row)), vNow = Fixed(v.At(x, row));
        for (int i = left; i < right; ++i, uNow += uStep, vNow += vStep) {
            const std::uint32_t tint = color.Next();
            if (const std::uint32_t texel = Sample(*texture, Coarse(uNow), Coarse(vNow)))
                pixels[i] = Over(Multiply(texel, tint), pixels[i]);
        }
    });
}

// An upright rectangle whose colour changes only from top to bottom. The UI consists mostly of
// these, and they are faster to draw than triangles.
class Rectangle {
  public:
    // Stores the rectangle that the triangles (a b c) and (a c d) form. Returns false if they form
    // another shape.
    bool From(const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
        const bool upright = a.x == b.x && b.y == c.y && c.x == d.x && d.y == a.y &&  //
                             a.u == b.u && b.v == c.v && c.u == d.u && d.v == a.v &&
                             a.color == d.color && b.color == c.color;
        const bool lying = a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x &&  //
                           a.v == b.v && b.u == c.u && c.v == d.v && d.u == a.u &&
                           a.color == b.color && c.color == d.color;
        if (!upright && !lying) return false;
        const Corner &left = a.x < c.x ? a : c, &right = a.x < c.x ? c : a;
        const Corner &top = a.y < c.y ? a : c, &bottom = a.y < c.y ? c : a;
        left_ = left.x;
        right_ = right.x;
        top_ = top.y;
        bottom_ = bottom.y;
        from_ = {left.u, top.v};
        to_ = {right.u, bottom.v};
        upper_ = top.color;
        lower_ = bottom.color;
        return true;
    }

    void Draw(const Window& window, const Texture* texture) const {
        const int allLeft = FirstPixel(left_), allTop = FirstPixel(top_);
        const int width = FirstPixel(right_) - allLeft, height = FirstPixel(bottom_) - allTop;
        const int left = std::max(allLeft, window.left), top = std::max(allTop, window.top);
        const int right = std::min(allLeft + width, window.right);
        const int bottom = std::min(allTop + height, window.bottom);
        if (left >= right || top >= bottom) return;
        if (!texture) {
            for (int y = top; y < bottom; ++y)
                window.Draw(y, left, right, [&](std::uint32_t* row, int from, int to) {
                    Fill(row + from, to - from, ColorAt(y));
                });
            return;
        }
        // A texture at its original size is copied pixel by pixel. The slack prevents rounding
        // errors from shifting it by a pixel.
        constexpr float Slack = 0.01f;
        std::shared_ptr<const Texture> stretched;
        float u = from_.x + static_cast<float>(allLeft) + 0.5f - left_ + Slack;
        float v = from_.y + static_cast<float>(allTop) + 0.5f - top_ + Slack;
        const auto isSame = [](float size, float shown) {  // also returns false for NaN
            return std::abs(size - shown) <= 0.05f;
        };
        if (!isSame(to_.x - from_.x, right_ - left_) || !isSame(to_.y - from_.y, bottom_ - top_)) {
            const Texture::Stretch stretch{from_, to_, width, height};
            if (IsHuge(stretch)) {
                StretchedRows rows(*texture, stretch, left - allLeft, right - allLeft);
                std::vector<std::uint32_t> row(right - left);
                for (int y = top; y < bottom; ++y) {
                    rows.Compute(y - allTop, row.data());
                    window.Draw(y, left, right, [&](std::uint32_t* pixels, int from, int to) {
                        Copy(pixels + from, &row[from - left], to - from, ColorAt(y));
                    });
                }
                return;
            }
            stretched = texture->Stretched(stretch);
            texture = stretched.get();
            u = v = 0;
        }
        const int firstColumn = static_cast<int>(u) - allLeft,
                  firstRow = static_cast<int>(v) - allTop;
        for (int y = top; y < bottom; ++y) {
            const int row = std::clamp(firstRow + y, 0, texture->height - 1);
            const std::uint32_t* source = texture->pixels.data() + row * texture->width;
            const std::uint32_t color = ColorAt(y);
            window.Draw(y, left, right, [&](std::uint32_t* pixels, int from, int to) {
                const int column = std::max(firstColumn + from, 0);
                Copy(pixels + from, source + column, std::min(to - from, texture->width - column),
                     color);
            });
        }
    }

  private:
    // Returns whether a scaled copy of the texture would take up much more memory than the texture.
    // It is then scaled again for each frame, which takes hardly longer than copying so many
    // pixels.
    static bool IsHuge(const Texture::Stretch& stretch) {
        constexpr float Large = 512 * 512;  // pixels
        const Vector2 size = stretch.to - stretch.from;
        const float pixels = static_cast<float>(stretch.width) * static_cast<float>(stretch.height);
        return pixels > std::max(Large, 4 * std::abs(size.x * size.y));
    }

    std::uint32_t ColorAt(int y) const {
        if (upper_ == lower_) return lower_;
        const float down = (static_cast<float>(y) + 0.5f - top_) / (bottom_ - top_);
        const float share = std::max(0.0f, std::min(1.0f, down));
        return Mix(upper_, lower_, static_cast<std::uint32_t>(share * 256 + 0.5f));
    }

    static void Copy(std::uint32_t* pixels, const std::uint32_t* source, int count,
                     std::uint32_t color) {
        if (color != ~0u) return CopyTinted(pixels, source, count, color);
        constexpr int BlockSize = 64;  // pixels that are copied together if all are opaque
        for (int i = 0, next = 0; i < count; i = next) {
            next = std::min(i + BlockSize, count);
            std::uint32_t all = ~0u;
            for (int j = i; j < next; ++j) all &= source[j];
            if (Alpha(all) == 255)
                std::copy(source + i, source + next, pixels + i);
            else
                Blend(pixels + i, source + i, next - i,
                      [](auto front, auto back) { return Over(front, back); });
        }
    }
    static void CopyTinted(std::uint32_t* pixels, const std::uint32_t* source, int count,
                           std::uint32_t color) {
        // For white pixels with any alpha, a faster calculation is possible. Characters and shadows
        // consist of these.
        const auto tinted = [&](auto white) { return Scale(color, Weight(Alpha(white))); };
        std::uint32_t colored = 0;
        for (int i = 0; i < count; ++i) colored |= source[i] ^ std::rotl(source[i], 8);
        if (colored == 0)
            return Blend(pixels, source, count,
                         [&](auto front, auto back) { return Over(tinted(front), back); });
        for (int i = 0; i < count; ++i) {
            const std::uint32_t pixel = source[i];
            const bool isWhite = pixel == std::rotl(pixel, 8);
            pixels[i] = Over(isWhite ? tinted(pixel) : Multiply(pixel, color), pixels[i]);
        }
    }

    float left_, right_, top_, bottom_;
    Vector2 from_, to_;  // texture pixels from the top left corner
    std::uint32_t upper_, lower_;
};

// The vertices of a batch, converted for drawing. Raster::Draw() computes them once, because
// triangles share vertices and each band of rows looks at every triangle.
struct PreparedVertex {
    std::uint32_t color;
    int row;
};

void DrawRun(const Window& window, const Batch& batch, const Batch::Run& run,
             const std::vector<PreparedVertex>& prepared) {
    const Texture* const texture = run.texture;
    const int* const indexes = batch.Indexes().data() + run.firstIndex;
    const auto corner = [&](int i) {
        const Vertex& vertex = batch.Vertices()[indexes[i]];
        Corner corner{vertex.position.x,
                      static_cast<float>(window.target.height) - vertex.position.y,
                      prepared[indexes[i]].color, 0, 0};
        if (texture) {
            corner.u = vertex.uv.x * static_cast<float>(texture->width);
            corner.v = (1 - vertex.uv.y) * static_cast<float>(texture->height);
        }
        return corner;
    };
    const auto row = [&](int i) { return prepared[indexes[i]].row; };
    for (int i = 0; i + 2 < run.indexCount; i += 3) {
        const auto [top, bottom] = std::minmax({row(i), row(i + 1), row(i + 2)});
        if (std::max(top, window.top) >= std::min(bottom, window.bottom)) continue;
        const Corner a = corner(i), b = corner(i + 1), c = corner(i + 2);
        Rectangle rectangle;
        if (i + 5 < run.indexCount && indexes[i + 3] == indexes[i] &&
            indexes[i + 4] == indexes[i + 2]) {
            const Corner d = corner(i + 5);
            if (rectangle.From(a, b, c, d)) {
                rectangle.Draw(window, texture);
                i += 3;
                continue;
            }
        }
        DrawTriangle(window, texture, a, b, c);
    }
}

}  // namespace

void Raster::Clear(Color color) {
    std::fill(target_.pixels.begin(), target_.pixels.end(), Premultiplied(color));
    ++target_.version;
}

void Raster::Draw(const Batch& batch) {
    const float height = static_cast<float>(target_.height);
    std::vector<PreparedVertex> prepared;
    prepared.reserve(batch.Vertices().size());
    for (const Vertex& vertex : batch.Vertices())
        prepared.push_back({Premultiplied(vertex.color), FirstPixel(height - vertex.position.y)});

    // Each thread draws one band of rows after another. There are more bands than threads,
    // because some bands take longer than others.
    const int bands = CanRunInParallel() ? std::clamp(target_.height / 64, 1, 4) : 1;
    InParallel(bands, [&](int band) {
        StencilCover cover;
        for (const Batch::Run& run : batch.Runs()) {
            // The texture may have been unloaded after it was added to the batch.
            if (run.texture && run.texture->pixels.empty()) continue;
            cover.Set(batch, run.stencil, target_.height);
            Window window{target_, cover};
            window.top = target_.height * band / bands;
            window.bottom = target_.height * (band + 1) / bands;
            window.Clip(run.clip);
            DrawRun(window, batch, run, prepared);
        }
    });
    ++target_.version;
}

}  // namespace engine

#include "engine/ui/image.h"

#include "engine/draw/pen.h"
#include "engine/draw/picture.h"
#include "engine/draw/soft_shadow.h"
#include "engine/scene/component_type.h"
#include "engine/ui/fingerprint.h"
#include "engine/ui/hole.h"

namespace engine {
namespace {

// A vertical colour gradient over a rectangle.
struct Shading {
    Color lower, upper;
    Rect rect;

    Shading(const Rect& rect, Color color) : Shading(rect, color, color) {}
    Shading(const Rect& rect, Color lower, Color upper) : lower(lower), upper(upper), rect(rect) {}
    Color At(float y) const { return Lerp(lower, upper, Clamp01((y - rect.y) / rect.height)); }
};

struct Picture {
    const Texture* texture = nullptr;
    Rect uv;
};

void AddPart(Batch& mesh, const Picture& picture, const Rect& rect, const Shading& shading) {
    const Color low = shading.At(rect.y), high = shading.At(rect.Top());
    const Rect& uv = picture.uv;
    mesh.Quad(picture.texture, {{{rect.x, rect.y}, low, {uv.x, uv.y}},
                                {{rect.x, rect.Top()}, high, {uv.x, uv.Top()}},
                                {{rect.Right(), rect.Top()}, high, {uv.Right(), uv.Top()}},
                                {{rect.Right(), rect.y}, low, {uv.Right(), uv.y}}});
}

// Shortens the three columns of a sliced image to the width `fill`: first the middle one, then the
// right end, then the left end, so that the ends keep their shape as long as possible.
void EndColumns(float fill, float (&x)[4], float (&u)[4]) {
    const float left = x[1], right = x[3] - x[2];
    x[3] = fill;
    if (fill >= left + right) {
        x[2] = fill - right;
        return;
    }
    x[1] = x[2] = std::min(left, fill);
    if (fill < left) u[1] *= fill / left;
    u[3] = right > 0 ? Lerp(u[2], u[3], (fill - x[2]) / right) : u[2];
}

// Adds a sprite in nine parts. The corners keep their size, the others stretch.
void AddSliced(Batch& mesh, const Sprite& sprite, const Picture& picture, const Rect& rect,
               float perUnit, const Shading& shading, bool hasMiddle = true, float fill = 1) {
    const Sprite::Border& border = sprite.border;
    const auto edges = [perUnit](float size, float low, float high, float(&at)[4]) {
        const float borders = (low + high) / perUnit;
        const float shrink = borders > size ? size / borders : 1;
        at[1] = low / perUnit * shrink;
        at[2] = size - high / perUnit * shrink;
        at[3] = size;
    };
    float x[4]{}, y[4]{};
    edges(rect.width, border.left, border.right, x);
    edges(rect.height, border.bottom, border.top, y);
    const Rect& uv = picture.uv;
    const float w = uv.width / sprite.rect.width, h = uv.height / sprite.rect.height;
    float u[] = {0, border.left * w, uv.width - border.right * w, uv.width};
    const float v[] = {0, border.bottom * h, uv.height - border.top * h, uv.height};
    if (fill < 1) EndColumns(rect.width * fill, x, u);
    for (int c = 0; c < 3; ++c)
        for (int r = 0; r < 3; ++r)
            if (x[c + 1] > x[c] && y[r + 1] > y[r] && (hasMiddle || c != 1 || r != 1))
                AddPart(
                    mesh,
                    {picture.texture, {uv.x + u[c], uv.y + v[r], u[c + 1] - u[c], v[r + 1] - v[r]}},
                    {rect.x + x[c], rect.y + y[r], x[c + 1] - x[c], y[r + 1] - y[r]}, shading);
}

// Shortens a rectangle to the filled part, along one axis.
void Cut(Rect& rect, FillMethod method, bool fromEnd, float amount) {
    float& start = method == FillMethod::Horizontal ? rect.x : rect.y;
    float& size = method == FillMethod::Horizontal ? rect.width : rect.height;
    if (fromEnd) start += size * (1 - amount);
    size *= amount;
}

// Adds a sector of the rectangle around its centre. The angles are in radians.
void AddPie(Batch& mesh, const Picture& picture, const Rect& rect, const Shading& shading,
            float start, float sweep) {
    const auto corner = [&](Vector2 at) {  // `at` ranges from -1 to 1 across the rectangle
        const Vector2 part = (at + Vector2{1, 1}) * 0.5f;
        const Vector2 position{rect.x + part.x * rect.width, rect.y + part.y * rect.height};
        return Vertex{
            position,
            shading.At(position.y),
            {picture.uv.x + part.x * picture.uv.width, picture.uv.y + part.y * picture.uv.height}};
    };
    const auto onEdge = [&](float angle) {
        const Vector2 direction{std::cos(angle), std::sin(angle)};
        return corner(direction * (1 / std::max(std::abs(direction.x), std::abs(direction.y))));
    };
    std::vector<Vertex> vertices{corner({0, 0}), onEdge(start)};
    // One vertex per eighth of a turn is enough to include the rectangle's corners.
    const float sign = sweep < 0 ? -1.0f : 1.0f, eighth = Pi / 4;
    float next = sign * (std::floor(sign * start / eighth + 0.001f) + 1) * eighth;
    for (; sign * next < sign * (start + sweep) - 0.001f; next += sign * eighth)
        vertices.push_back(onEdge(next));
    vertices.push_back(onEdge(start + sweep));
    std::vector<int> indexes;
    for (int i = 2; i < static_cast<int>(vertices.size()); ++i)
        indexes.insert(indexes.end(), {0, i - 1, i});
    mesh.Triangles(picture.texture, vertices, indexes);
}

// Clips drawing to a rectangle with round corners while this object exists.
class RoundCorners {
  public:
    RoundCorners(Batch& mesh, const Rect& rect, float radius) : mesh_(mesh) {
        if (radius > 0) Add(rect, radius, false);
    }
    ~RoundCorners() { mesh_.SetStencil(Batch::NoStencil); }
    RoundCorners(const RoundCorners&) = delete;
    RoundCorners& operator=(const RoundCorners&) = delete;

    void Add(const Rect& rect, float radius, bool isHole) {
        mesh_.AddStencil({rect.Center(), {rect.width / 2, rect.height / 2}, radius, isHole});
    }

  private:
    Batch& mesh_;
};

Rect Inset(const Rect& rect, float by) {
    return {rect.x + by, rect.y + by, std::max(rect.width - 2 * by, 0.0f),
            std::max(rect.height - 2 * by, 0.0f)};
}

// Adds the part of the sprite or surface that the image's fill settings show.
void AddFilled(Batch& mesh, const Image& image, Picture picture, Rect rect,
               const Shading& shading) {
    const bool isFilled = image.type == ImageType::Filled;
    const float amount = isFilled ? Clamp01(image.fillAmount) : 1;
    if (amount <= 0) return;
    if (image.type == ImageType::Sliced && picture.texture)
        return AddSliced(mesh, *image.ActiveSprite(), picture, rect, image.PixelsPerUnit(), shading,
                         true, image.SlicedPart());
    if (amount == 1) return AddPart(mesh, picture, rect, shading);
    if (image.fillMethod == FillMethod::Radial) {
        const float starts[] = {Pi, -Pi / 2, 0, Pi / 2};  // the start angle for each FillOrigin
        const float turn = image.fillClockwise ? -2 * Pi : 2 * Pi;
        return AddPie(mesh, picture, rect, shading, starts[static_cast<int>(image.fillOrigin)],
                      turn * amount);
    }
    const bool fromEnd =
        image.fillOrigin == FillOrigin::Right || image.fillOrigin == FillOrigin::Top;
    Cut(rect, image.fillMethod, fromEnd, amount);
    Cut(picture.uv, image.fillMethod, fromEnd, amount);
    // The end of the fill gets round corners too.
    const RoundCorners corners(mesh, rect, image.cornerRadius);
    AddPart(mesh, picture, rect, shading);
}

struct ShadowLook {
    float lower, soft, alpha;
};
constexpr ShadowLook ShadowLooks[] = {
    {0, 0, 0}, {4, 14, 0.10f}, {4, 14, 0.18f}, {12, 32, 0.35f}};  // one for each value of Shadow
constexpr Color ShadowColor{0.07f, 0.19f, 0.23f};

constexpr float LipHeight = 6;

}  // namespace

float Image::PixelsPerUnit() const {
    const AssetRef<Sprite>& shown = ActiveSprite();
    return shown && shown->pixelsPerUnit > 0 ? shown->pixelsPerUnit / 100 : 1;
}

Rect Image::DrawnRect() const {
    Rect rect = Rectangle().Rect();
    const AssetRef<Sprite>& shown = ActiveSprite();
    if (!preserveAspect || !shown || shown->rect.width <= 0 || shown->rect.height <= 0) return rect;
    const float scale = std::min(rect.width / shown->rect.width, rect.height / shown->rect.height);
    const Vector2 size{shown->rect.width * scale, shown->rect.height * scale};
    return {rect.x + (rect.width - size.x) / 2, rect.y + (rect.height - size.y) / 2, size.x,
            size.y};
}

Vector2 Image::NativeSize() const {
    const AssetRef<Sprite>& shown = ActiveSprite();
    if (!shown) return {};
    const Sprite::Border& border = shown->border;
    const Vector2 size = type == ImageType::Sliced
                             ? Vector2{border.left + border.right, border.bottom + border.top}
                             : Vector2{shown->rect.width, shown->rect.height};
    return size * (1 / PixelsPerUnit());
}

std::function<void(const AssetRef<Sprite>&)> Image::AwaitSprite() {
    isAwaiting_ = true;
    return [image = Ref<Image>(this), number = ++awaited_](const AssetRef<Sprite>& loaded) {
        if (!image || image->awaited_ != number) return;
        image->sprite = loaded;
        image->isAwaiting_ = false;
    };
}

// A pressed button moves down and covers its lip, the visible side of a raised button. One unit of
// the lip stays visible.
float Image::PressDepth() const {
    return lip.a > 0 ? LipHeight - 1 : 0;
}

std::uint64_t Image::Hash() const {
    const std::uint64_t hash = Fingerprint::Of(*this) + isAwaiting_;
    if (!material) return hash;
    // Materials are shared, and other code can change their values at any time. So the values are
    // part of the result.
    Fingerprint print;
    print.Add(hash);
    print.Add(*material);
    return print.Value();
}

Color Image::Shade() const {
    return material ? Tint() * material->color : Tint();
}

// Draws what lies behind the surface: the shadow, and the lip, which is the side of a raised
// button.
void Image::DrawBehind(Batch& mesh, const Rect& rect, bool isOpaque) {
    const float perUnit = Rectangle().PixelsPerUnit();
    const float alpha = color.a * Shade().a;
    if (shadow != engine::Shadow::None && alpha > 0) {
        const ShadowLook& look = ShadowLooks[static_cast<int>(shadow)];
        const float soft = std::round(look.soft * perUnit);
        const float radius = std::min({cornerRadius, rect.width / 2, rect.height / 2});
        drawnShadow_ =
            SoftShadow(Vector2{rect.width, rect.height} * perUnit, radius * perUnit, soft);
        Rect around = Inset(rect, -soft / perUnit);
        around.y += Sink() - look.lower;
        AddSliced(mesh, *drawnShadow_, {drawnShadow_->texture.get(), {0, 0, 1, 1}}, around, perUnit,
                  {around, ShadowColor.WithAlpha(look.alpha * alpha)}, !isOpaque);
    }
    if (lip.a > 0) {
        const Rect side{rect.x, rect.y - LipHeight + Sink(), rect.width, rect.height};
        const RoundCorners corners(mesh, side, cornerRadius);
        // Only the lower part of the lip is drawn, because the surface covers the rest.
        const Rect seen{side.x, side.y, side.width, (side.height + LipHeight) / 2};
        AddPart(mesh, {}, seen, {side, lip * Shade()});
    }
}

void Image::Draw(Batch& mesh) {
    drawn_ = ActiveSprite();
    const Rect rect = DrawnRect();
    if (rect.width <= 0 || rect.height <= 0) return;
    const Color upper = color * Shade();
    if (material && HasHole(*material)) return AddWithHole(mesh, rect, *material, upper);
    const AssetRef<Sprite>& shown = ActiveSprite();
    if (!shown && isAwaiting_) return;
    if (shown && !(Exists(shown) && Exists(shown->texture)))
        return AddMissingPicture(mesh, rect, shown->name, upper);

    Picture picture;
    if (shown) {
        picture.texture = shown->texture.get();
        const float w = static_cast<float>(picture.texture->width),
                    h = static_cast<float>(picture.texture->height);
        picture.uv = {shown->rect.x / w, shown->rect.y / h, shown->rect.width / w,
                      shown->rect.height / h};
    }
    const Color lower = lowerColor.a > 0 ? lowerColor * Shade() : upper;
    const bool isOpaque = !shown && type != ImageType::Filled && upper.a >= 1 && lower.a >= 1;
    DrawBehind(mesh, rect, isOpaque);

    // The border is a whole number of pixels wide, so that it looks the same on all sides.
    const float perUnit = Rectangle().PixelsPerUnit();
    const bool hasBorder = border > 0 && borderColor.a > 0;
    const float edge = hasBorder ? std::max(std::round(border * perUnit), 1.0f) / perUnit : 0;
    // The surface ends under an opaque border, so that its colour does not show at the outer edge.
    const float covered = hasBorder && borderColor.a >= 1 ? edge / 2 : 0;
    if (upper.a > 0 || lower.a > 0) {
        const Rect inside = Inset(rect, covered);
        RoundCorners corners(mesh, inside, cornerRadius - covered);
        AddFilled(mesh, *this, picture, rect, {rect, lower, upper});
    }
    if (hasBorder) {
        RoundCorners corners(mesh, rect, cornerRadius);
        corners.Add(Inset(rect, edge), std::max(cornerRadius - edge, 0.0f), true);
        AddFilled(mesh, *this, {}, rect, {rect, borderColor * Shade()});
    }
}

std::uint64_t RawImage::Hash() const {
    return Fingerprint::Of(*this);
}

void RawImage::Draw(Batch& mesh) {
    if (!Exists(texture)) return;
    const Vector2 size = uvMax - uvMin;
    const Rect& rect = Rectangle().Rect();
    const RoundCorners corners(mesh, rect, cornerRadius);
    AddPicture(mesh, texture.get(), rect, {uvMin.x, uvMin.y, size.x, size.y}, Tinted());
}

COMPONENT(Image);
COMPONENT(RawImage);

}  // namespace engine

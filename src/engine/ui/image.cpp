#include "engine/ui/image.h"

#include "engine/draw/pen.h"
#include "engine/draw/picture.h"
#include "engine/scene/component_type.h"
#include "engine/ui/hole.h"

namespace engine {
namespace {

// Nine parts, of which only the inner ones stretch.
void AddSliced(Batch& mesh, const Sprite& sprite, const Rect& place, const Rect& uv, float perUnit,
               Color color) {
    const Sprite::Border& border = sprite.border;
    const auto edges = [perUnit](float size, float low, float high, float(&at)[4]) {
        const float borders = (low + high) / perUnit;
        const float shrink = borders > size ? size / borders : 1;
        at[1] = low / perUnit * shrink;
        at[2] = size - high / perUnit * shrink;
        at[3] = size;
    };
    float x[4]{}, y[4]{};
    edges(place.width, border.left, border.right, x);
    edges(place.height, border.bottom, border.top, y);
    const float w = uv.width / sprite.rect.width, h = uv.height / sprite.rect.height;
    const float u[] = {0, border.left * w, uv.width - border.right * w, uv.width};
    const float v[] = {0, border.bottom * h, uv.height - border.top * h, uv.height};
    for (int c = 0; c < 3; ++c)
        for (int r = 0; r < 3; ++r)
            if (x[c + 1] > x[c] && y[r + 1] > y[r])
                AddPicture(mesh, sprite.texture.get(),
                           {place.x + x[c], place.y + y[r], x[c + 1] - x[c], y[r + 1] - y[r]},
                           {uv.x + u[c], uv.y + v[r], u[c + 1] - u[c], v[r + 1] - v[r]}, color);
}

// In pixels, since its smooth edge is one of them wide.
void AddRounded(Batch& mesh, const Rect& place, float radius, float perUnit, Color color) {
    Batch pixels;
    FillRoundedRect(
        pixels,
        {place.x * perUnit, place.y * perUnit, place.width * perUnit, place.height * perUnit},
        radius * perUnit, color);
    mesh.Append(pixels, {{1 / perUnit, 0}, {0, 1 / perUnit}, {}});
}

// The part of a picture up to the fill, along an axis.
void Cut(Rect& rect, FillMethod method, bool fromEnd, float amount) {
    float& start = method == FillMethod::Horizontal ? rect.x : rect.y;
    float& size = method == FillMethod::Horizontal ? rect.width : rect.height;
    if (fromEnd) start += size * (1 - amount);
    size *= amount;
}

// A pie of the rectangle, around its middle.
void AddPie(Batch& mesh, const Texture* texture, const Rect& place, const Rect& uv, Color color,
            float start, float sweep) {
    const auto corner = [&](Vector2 at) {  // from -1 to 1 across the rectangle
        const Vector2 part = (at + Vector2{1, 1}) * 0.5f;
        return Vertex{{place.x + part.x * place.width, place.y + part.y * place.height},
                      color,
                      {uv.x + part.x * uv.width, uv.y + part.y * uv.height}};
    };
    const auto onEdge = [&](float angle) {
        const Vector2 way{std::cos(angle), std::sin(angle)};
        return corner(way * (1 / std::max(std::abs(way.x), std::abs(way.y))));
    };
    std::vector<Vertex> vertices{corner({0, 0}), onEdge(start)};
    // The rectangle's corners lie at odd eighths of a turn.
    const float way = sweep < 0 ? -1.0f : 1.0f, eighth = Pi / 4;
    float next = way * (std::floor(way * start / eighth + 0.001f) + 1) * eighth;
    for (; way * next < way * (start + sweep) - 0.001f; next += way * eighth)
        vertices.push_back(onEdge(next));
    vertices.push_back(onEdge(start + sweep));
    std::vector<int> indexes;
    for (int i = 2; i < static_cast<int>(vertices.size()); ++i)
        indexes.insert(indexes.end(), {0, i - 1, i});
    mesh.Triangles(texture, vertices, indexes);
}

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

void Image::SetNativeSize() {
    if (const AssetRef<Sprite>& shown = ActiveSprite(); shown && shown->rect.width > 0)
        Rectangle().SetSize(Vector2{shown->rect.width, shown->rect.height} * (1 / PixelsPerUnit()));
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

std::uint64_t Image::Look() const {
    const std::uint64_t look = Fingerprint::Of(*this);
    if (!material) return look;
    // Others may change the material at any time.
    Fingerprint print;
    print.Add(look);
    print.Add(*material);
    return print.Value();
}

void Image::Draw(Batch& mesh) {
    drawn_ = ActiveSprite();
    Rect place = DrawnRect();
    if (place.width <= 0 || place.height <= 0) return;
    const Color color = material ? Tinted() * material->color : Tinted();
    if (material && HasHole(*material)) return AddWithHole(mesh, place, *material, color);
    const AssetRef<Sprite>& shown = ActiveSprite();
    if (shown && !(Exists(shown) && Exists(shown->texture)))
        return AddMissingPicture(mesh, place, shown->name, color);

    const Texture* texture = nullptr;
    Rect uv;
    if (shown) {
        texture = shown->texture.get();
        const float w = static_cast<float>(texture->width), h = static_cast<float>(texture->height);
        uv = {shown->rect.x / w, shown->rect.y / h, shown->rect.width / w, shown->rect.height / h};
    }
    const float amount = type == ImageType::Filled ? Clamp01(fillAmount) : 1;
    if (amount <= 0) return;
    const bool isRadial = type == ImageType::Filled && fillMethod == FillMethod::Radial;
    if (isRadial && amount < 1) {
        const float starts[] = {Pi, -Pi / 2, 0, Pi / 2};  // by FillOrigin
        const float turn = fillClockwise ? -2 * Pi : 2 * Pi;
        return AddPie(mesh, texture, place, uv, color, starts[static_cast<int>(fillOrigin)],
                      turn * amount);
    }
    if (type == ImageType::Sliced && shown)
        return AddSliced(mesh, *shown, place, uv, PixelsPerUnit(), color);
    if (type == ImageType::Filled && !isRadial) {
        const bool fromEnd = fillOrigin == FillOrigin::Right || fillOrigin == FillOrigin::Top;
        Cut(place, fillMethod, fromEnd, amount);
        Cut(uv, fillMethod, fromEnd, amount);
    }
    if (!shown && cornerRadius > 0)
        AddRounded(mesh, place, cornerRadius, Rectangle().PixelsPerUnit(), color);
    else
        AddPicture(mesh, texture, place, uv, color);
}

void RawImage::Draw(Batch& mesh) {
    const Vector2 size = uvMax - uvMin;
    AddPicture(mesh, Exists(texture) ? texture.get() : nullptr, Rectangle().Rect(),
               {uvMin.x, uvMin.y, size.x, size.y}, Tinted());
}

COMPONENT(Image);
COMPONENT(RawImage);

}  // namespace engine

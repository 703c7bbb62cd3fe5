#include "engine/ui/text.h"

#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"

namespace engine {

float Text::PixelsPerUnit() const {
    const float known = Rectangle().Parts().pixelsPerUnit;
    if (known > 0) return known;
    const Canvas* canvas = Object().GetInParents<Canvas>();
    return canvas ? canvas->ScaleFactor() : 1;
}

void Text::Break(TextLines& lines, int size, float width) const {
    const float perUnit = PixelsPerUnit();
    const bool bold = fontStyle == FontStyle::Bold || fontStyle == FontStyle::BoldAndItalic;
    const bool italic = fontStyle == FontStyle::Italic || fontStyle == FontStyle::BoldAndItalic;
    lines.Set(text,
              {Exists(font) ? font.get() : Font::Default().get(), perUnit, size, bold, italic,
               richText, lineSpacing},
              wrap && width >= 0 ? width * perUnit : -1);
}

const TextLines& Text::Lines(Vector2 room) {
    Fingerprint print;
    print.Add(Look());
    print.Add(PixelsPerUnit());
    print.Add(wrap || minFontSize > 0 ? room : Vector2());
    if (std::exchange(linesLook_, print.Value()) == linesLook_) return lines_;

    Break(lines_, fontSize, room.x);
    const auto fits = [&] {
        const float perUnit = PixelsPerUnit();
        return lines_.Width() <= room.x * perUnit + 1 && lines_.Height() <= room.y * perUnit + 1;
    };
    for (int size = fontSize - 1; minFontSize > 0 && size >= minFontSize && !fits(); --size)
        Break(lines_, size, room.x);
    return lines_;
}

float Text::PreferredWidth() {
    Fingerprint print;
    print.Add(Look());
    print.Add(PixelsPerUnit());
    if (std::exchange(widthLook_, print.Value()) != widthLook_) {
        TextLines lines;
        Break(lines, fontSize, -1);
        width_ = lines.Width() / PixelsPerUnit();
    }
    return width_;
}

float Text::PreferredHeight() {
    return PreferredHeight(Rectangle().Rect().width);
}

float Text::PreferredHeight(float width) {
    return Lines({width, 1e6f}).Height() / PixelsPerUnit();
}

void Text::Draw(Batch& mesh) {
    const Rect& rect = Rectangle().Rect();
    const float perUnit = PixelsPerUnit();
    const TextLines& lines = Lines({rect.width, rect.height});
    const int place = static_cast<int>(alignment);
    const float across = static_cast<float>(place % 3) / 2,
                down = static_cast<float>(place / 3) / 2;
    // Pixels from the pivot; letters are sharp where those are whole.
    float top = std::round(rect.Top() * perUnit - (rect.height * perUnit - lines.Height()) * down);
    for (const TextLines::Line& line : lines.Lines()) {
        const float left =
            std::round(rect.x * perUnit + (rect.width * perUnit - line.width) * across);
        const float base = top - line.ascent;
        for (int i = line.first; i < line.last; ++i) {
            const TextLines::Letter& letter = lines.Letters()[i];
            const Glyph& glyph = *letter.glyph;
            if (!glyph.picture) continue;
            const Color32 tint =
                letter.hasColor ? letter.color.WithAlpha(letter.color.a * Tinted().a) : Tinted();
            const float x = left + letter.x + glyph.place.x, y = base + glyph.place.y;
            const float right = x + glyph.place.width, high = y + glyph.place.height;
            const float lean = letter.isItalic ? 0.2f : 0;
            const auto corner = [&](float atX, float atY, float u, float v) {
                return Vertex{
                    Vector2{atX + (atY - base) * lean, atY} * (1 / perUnit), tint, {u, v}};
            };
            const Rect& uv = glyph.uv;
            mesh.Quad(glyph.picture, {corner(x, y, uv.x, uv.y), corner(x, high, uv.x, uv.Top()),
                                      corner(right, high, uv.Right(), uv.Top()),
                                      corner(right, y, uv.Right(), uv.y)});
        }
        top -= line.height;
    }
}

COMPONENT(Text);

}  // namespace engine

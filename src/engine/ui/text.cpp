/*
 * Breaks a text into lines, measures them and draws their glyphs, with an optional outline.
 * Lines() keeps its latest result in lines_ under a fingerprint of what it depends on, and
 * drawing, the caret and selections all read from it. Layout works in screen pixels, and results
 * are divided by PixelsPerUnit() to get back to the node's units. EachLine() applies the alignment
 * in one place, so that drawn characters, caret and pointer positions agree.
 */
#include "engine/ui/text.h"

#include "engine/scene/component_type.h"
#include "engine/ui/fingerprint.h"
#include "engine/ui/whole_pixel.h"

namespace engine {

// Returns the colour of a word in a text. A dark text stands on a light background, where players
// can't read bright words in sunlight, so these become darker.
static Color FitWord(Color word, Color text) {
    constexpr float MaxBrightness = 0.18f;  // has a contrast of about 4.5 to white
    const auto brightness = [](Color color) {
        // Squaring the channels roughly converts them to linear light.
        return 0.21f * color.r * color.r + 0.72f * color.g * color.g + 0.07f * color.b * color.b;
    };
    if (brightness(text) > MaxBrightness || brightness(word) <= MaxBrightness) return word;
    // Brightness grows with the square of the factor, hence the root. Pure yellow has 0.93, so its
    // channels are multiplied by about 0.44.
    const float factor = std::sqrt(MaxBrightness / brightness(word));
    return word * Color{factor, factor, factor};
}

int Text::OutlinePixels(float pixelsPerUnit) const {
    // A thin outline still gets one pixel: 0.3 units at a scale of 1 would otherwise round to 0.
    return outline > 0 ? std::max(1, static_cast<int>(outline * pixelsPerUnit + 0.5f)) : 0;
}

void Text::Break(TextLines& lines, int size, float width) const {
    const float perUnit = Rectangle().PixelsPerUnit();
    const bool bold = fontStyle == FontStyle::Bold || fontStyle == FontStyle::BoldAndItalic;
    const bool italic = fontStyle == FontStyle::Italic || fontStyle == FontStyle::BoldAndItalic;
    // A width of -1 stands for no wrapping.
    lines.Set(
        text,
        {&UsedFont(), perUnit, size, bold, italic, richText, lineSpacing, OutlinePixels(perUnit)},
        wrap && width >= 0 ? width * perUnit : -1);
}

// The returned reference is to lines_, so a later call with another room can change its contents.
// Don't keep it across calls such as PreferredHeight().
const TextLines& Text::Lines(Vector2 room) {
    Fingerprint print;
    print.Add(Hash());
    print.Add(Rectangle().PixelsPerUnit());
    // The room matters only for wrapping or shrinking. Leaving it out otherwise saves breaking the
    // lines again after each resize.
    print.Add(wrap || minFontSize > 0 ? room : Vector2());
    print.Add(UsedFont().version);
    if (std::exchange(linesHash_, print.Value()) == linesHash_) return lines_;

    Break(lines_, fontSize, room.x);
    // Tries one size after another. From 20 with a minimum of 18, these are 20, 19 and 18, and the
    // lines of 18 stay even if they don't fit.
    for (int size = fontSize - 1; minFontSize > 0 && size >= minFontSize && !Fits(lines_, room);
         --size)
        Break(lines_, size, room.x);
    return lines_;
}

bool Text::Fits(const TextLines& lines, Vector2 room) const {
    const float perUnit = Rectangle().PixelsPerUnit();
    // Tolerates an excess of one pixel.
    return lines.Width() <= room.x * perUnit + 1 && lines.Height() <= room.y * perUnit + 1;
}

bool Text::Fits() {
    const Vector2 room = Rectangle().Size();
    return Fits(Lines(room), room);
}

float Text::PreferredWidth() {
    Fingerprint print;
    print.Add(Hash());
    print.Add(Rectangle().PixelsPerUnit());
    if (std::exchange(widthHash_, print.Value()) != widthHash_) {
        // Uses separate lines, so that lines_ keeps the layout for the real room. The width is
        // that of the full font size without wrapping.
        TextLines lines;
        Break(lines, fontSize, -1);
        width_ = lines.Width() / Rectangle().PixelsPerUnit();
    }
    return width_;
}

float Text::PreferredHeight() {
    return PreferredHeight(Rectangle().Rect().width);
}

float Text::PreferredHeight(float width) {
    // The height is practically unlimited, so only the width can make the text shrink.
    return Lines({width, 1e6f}).Height() / Rectangle().PixelsPerUnit();
}

template <class Function>
void Text::EachLine(const TextLines& lines, Function&& function) {
    const Rect& rect = Rectangle().Rect();
    const float perUnit = Rectangle().PixelsPerUnit();
    const int cell = static_cast<int>(alignment);
    // The alignments are numbered row by row in a grid of three columns. Number 5 gives 1 across
    // and 0.5 down, which is right and middle.
    const float across = static_cast<float>(cell % 3) / 2;
    const float down = static_cast<float>(cell / 3) / 2;
    // Rounds all positions to whole pixels, because text is blurred between them.
    float top = WholePixel(rect.Top() * perUnit - (rect.height * perUnit - lines.Height()) * down);
    for (const TextLines::Line& line : lines.Lines()) {
        function(line, WholePixel(rect.x * perUnit + (rect.width * perUnit - line.width) * across),
                 top);
        top -= line.height;
    }
}

// Returns the distance from the start of the line to the left edge of the character, limited to
// the line. It reads lines_, so `line` has to come from there.
float Text::Before(const TextLines::Line& line, int character) const {
    const int end = std::min(character, line.last);
    if (end <= line.first) return 0;
    const TextLines::Character& before = lines_.Characters()[end - 1];
    return before.x + before.glyph->advance;
}

Rect Text::CaretRect(int character) {
    Rect rect;
    EachLine(Lines(Rectangle().Size()), [&](const TextLines::Line& line, float left, float top) {
        // Later lines overwrite earlier ones, so a position where a line starts belongs to that
        // line and not to the end of the one before.
        if (character >= line.first)
            rect = {left + Before(line, character), top - line.height, 0, line.height};
    });
    const float unit = 1 / Rectangle().PixelsPerUnit();
    return {rect.x * unit, rect.y * unit, 0, rect.height * unit};
}

int Text::CharacterAt(Vector2 point) {
    const Vector2 pixel = point * Rectangle().PixelsPerUnit();
    int found = 0;
    EachLine(Lines(Rectangle().Size()), [&](const TextLines::Line& line, float left, float top) {
        if (line.first > 0 && pixel.y > top) return;  // the point is in a line above
        found = line.first;
        // Passes each character whose middle is left of the point, so the result is the nearest
        // gap: with a character from 10 to 18, a point at 15 gives the position after it.
        while (found < line.last &&
               left + (Before(line, found) + Before(line, found + 1)) / 2 < pixel.x)
            ++found;
    });
    return found;
}

std::vector<Rect> Text::RectsOf(int first, int last) {
    std::vector<Rect> rects;
    const float unit = 1 / Rectangle().PixelsPerUnit();
    EachLine(Lines(Rectangle().Size()), [&](const TextLines::Line& line, float left, float top) {
        const float from = Before(line, first), to = Before(line, last);
        // `last` is exclusive. In lines outside the range both distances are equal, so these add
        // no rectangle.
        if (first < line.last && to > from)
            rects.push_back({(left + from) * unit, (top - line.height) * unit, (to - from) * unit,
                             line.height * unit});
    });
    return rects;
}

std::uint64_t Text::Hash() const {
    return Fingerprint::Of(*this);
}

void Text::Draw(Batch& mesh) {
    // All outlines come first, so that none covers a neighbouring letter.
    if (outline > 0 && outlineColor.a > 0) DrawCharacters(mesh, true);
    DrawCharacters(mesh, false);
}

void Text::DrawCharacters(Batch& mesh, bool isOutline) {
    const TextLines& lines = Lines(Rectangle().Size());
    const float unit = 1 / Rectangle().PixelsPerUnit();
    // The outline grows with the zoom, like the larger glyphs it belongs to.
    const int edge = isOutline ? OutlinePixels(zoom_ / unit) : 0;
    EachLine(lines, [&](const TextLines::Line& line, float left, float top) {
        const float base = top - line.ascent;
        for (int i = line.first; i < line.last; ++i) {
            const TextLines::Character& character = lines.Characters()[i];
            const Glyph* glyph = isOutline ? character.outline : character.glyph;
            if (!glyph->picture) continue;
            float pixel = 1;  // size of the glyph's pixels
            if (zoom_ > 1) {
                // An enlarged text would be blurred, so it uses larger glyphs, scaled down.
                const int size = std::min(
                    static_cast<int>(static_cast<float>(character.pixelSize) * zoom_ + 0.5f),
                    Font::MaxPixels);
                // Uses the size after the limit, so the text keeps its dimensions: 20 pixels at a
                // zoom of 2 take a glyph of 40, scaled by 0.5.
                pixel = static_cast<float>(character.pixelSize) / static_cast<float>(size);
                glyph = &UsedFont().Get(character.code, size, character.isBold, edge);
            }
            // The alpha includes that of Tinted() in each case, so outline and coloured words fade
            // with the text.
            const Color32 tint =
                isOutline ? outlineColor * Tint().WithAlpha(Tinted().a)
                : character.hasColor
                    ? FitWord(character.color, color).WithAlpha(character.color.a * Tinted().a)
                    : Tinted();
            const Rect& rect = glyph->rect;
            const float x = left + character.x + rect.x * pixel, y = base + rect.y * pixel;
            const float right = x + rect.width * pixel, high = y + rect.height * pixel;
            const float lean = character.isItalic ? 0.2f : 0;
            const auto corner = [&](float atX, float atY, float u, float v) {
                // Italic corners move sideways by a fifth of their height above the baseline: 10
                // pixels up means 2 to the right, and corners below it move left.
                return Vertex{Vector2{atX + (atY - base) * lean, atY} * unit, tint, {u, v}};
            };
            const Rect& uv = glyph->uv;
            mesh.Quad(glyph->picture, {corner(x, y, uv.x, uv.y), corner(x, high, uv.x, uv.Top()),
                                       corner(right, high, uv.Right(), uv.Top()),
                                       corner(right, y, uv.Right(), uv.y)});
        }
    });
}

COMPONENT(Text);

}  // namespace engine

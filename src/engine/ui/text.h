// Text on a node. The tags <color=#F37021>, <color=red>, <size=30>, <b> and <i> apply up to their
// closing tag, such as </color>. A no-break space keeps its neighbours on one line.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/draw/font.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text_lines.h"

namespace engine {

enum class FontStyle { Normal, Bold, Italic, BoldAndItalic };
enum class TextAlignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

class Text : public Graphic {
  public:
    std::string text;
    AssetRef<engine::Font> font;  // null: the default font
    int fontSize = 28;
    FontStyle fontStyle = FontStyle::Normal;
    TextAlignment alignment = TextAlignment::UpperLeft;
    float lineSpacing = 1;  // 1: the normal distance between lines
    bool richText = true;   // false: tags are shown as text
    bool wrap = true;       // true: breaks lines at the node's width; false: only at line breaks
    // Text that does not fit into the node shrinks down to this font size. 0: it never shrinks.
    int minFontSize = 0;
    float outline = 0;  // width in units
    Color outlineColor{0, 0, 0};

    float PreferredWidth() override;   // of the longest line, without wrapping
    float PreferredHeight() override;  // at the node's current width
    float PreferredHeight(float width);
    // Returns whether the whole text is inside the node, after wrapping and shrinking.
    bool Fits();

    // Returns the place of a cursor before the character with this index, in the node's
    // coordinates. Its width is 0.
    Rect CaretRect(int character);
    // Returns the index of the character before which a tap at this point puts the cursor.
    int CharacterAt(Vector2 point);
    // Returns the area of the characters [first, last), as one rectangle per line.
    std::vector<Rect> RectsOf(int first, int last);

    // Adds four vertices per visible character, in the order of the text. All outlines come first.
    void Draw(Batch& mesh) override;
    std::uint64_t Hash() const override;
    Text() { onWholePixels_ = true; }
    BOOST_DESCRIBE_CLASS(Text, (Graphic),
                         (text, font, fontSize, fontStyle, alignment, lineSpacing, richText, wrap,
                          minFontSize, outline, outlineColor),
                         (), ())

  private:
    // Breaks the text into lines for this font size and width. A width below 0 means no limit.
    void Break(TextLines& lines, int size, float width) const;
    // Returns the lines for the largest font size that fits. They are cached until a field changes.
    const TextLines& Lines(Vector2 room);
    bool Fits(const TextLines& lines, Vector2 room) const;

    // Returns the distance from the start of the line to this character, in pixels.
    float Before(const TextLines::Line& line, int character) const;
    void DrawCharacters(Batch& mesh, bool isOutline);
    int OutlinePixels(float pixelsPerUnit) const;
    Font& UsedFont() const { return Exists(font) ? *font : *Font::Default(); }
    // Calls the function with each line, its left end and its top, in pixels from the pivot.
    template <class Function>
    void EachLine(const TextLines& lines, Function&& function);

    TextLines lines_;
    std::uint64_t linesHash_ = 0, widthHash_ = 0;
    float width_ = 0;  // width of the text in units, without wrapping
};
BOOST_DESCRIBE_ENUM(FontStyle, Normal, Bold, Italic, BoldAndItalic)
BOOST_DESCRIBE_ENUM(TextAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter,
                    MiddleRight, LowerLeft, LowerCenter, LowerRight)

}  // namespace engine

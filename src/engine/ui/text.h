// Writing. <color=#F37021>, <color=red>, <size=30>, <b> and <i> hold up to their </...>; a no-break
// space keeps its neighbours on one line.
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
    AssetRef<engine::Font> font;  // none: the usual one
    int fontSize = 28;
    FontStyle fontStyle = FontStyle::Normal;
    TextAlignment alignment = TextAlignment::UpperLeft;
    float lineSpacing = 1;  // line heights from one line to the next
    bool richText = true;   // else tags are letters like others
    bool wrap = true;       // into the node's width; else only line breaks start a line
    // Smaller letters, down to this size, when they do not fit into the node. 0: as they are.
    int minFontSize = 0;
    float outline = 0;  // around the letters
    Color outlineColor{0, 0, 0};

    float PreferredWidth() override;   // of the longest line, without wrapping
    float PreferredHeight() override;  // at the width that the node has
    float PreferredHeight(float width);

    // Where a cursor before that letter stands, in the node's space; its width is 0.
    Rect CaretPlace(int letter);
    // The letter before which a cursor stands that was put there.
    int LetterAt(Vector2 place);
    // Around these letters, the last one excluded: a rectangle for each line.
    std::vector<Rect> PlacesOf(int first, int last);

    // Four vertices for each letter that shows, in the order of the text; those of outlines come
    // before.
    void Draw(Batch& mesh) override;
    std::uint64_t Look() const override { return Fingerprint::Of(*this); }
    Text() { onWholePixels_ = true; }
    BOOST_DESCRIBE_CLASS(Text, (Graphic),
                         (text, font, fontSize, fontStyle, alignment, lineSpacing, richText, wrap,
                          minFontSize, outline, outlineColor),
                         (), ())

  private:
    // The lines for letters of that size in a node of that width, below 0 for any.
    void Break(TextLines& lines, int size, float width) const;
    // The same for the size that fits, kept until something changes.
    const TextLines& Lines(Vector2 room);

    // Calls with each line, and where it begins: its left end and its top, in pixels from the
    // pivot.
    float Before(const TextLines::Line& line, int letter) const;
    void DrawLetters(Batch& mesh, bool isOutline);
    template <class Function>
    void EachLine(const TextLines& lines, Function&& function);

    TextLines lines_;
    std::uint64_t linesLook_ = 0, widthLook_ = 0;
    float width_ = 0;  // without wrapping
};
BOOST_DESCRIBE_ENUM(FontStyle, Normal, Bold, Italic, BoldAndItalic)
BOOST_DESCRIBE_ENUM(TextAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter,
                    MiddleRight, LowerLeft, LowerCenter, LowerRight)

}  // namespace engine

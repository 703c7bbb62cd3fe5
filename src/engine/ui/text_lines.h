// Breaks a string into lines and places each character. All lengths are in pixels unless noted.
#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/font.h"

namespace engine {

struct TextStyle {
    Font* font;
    float pixelsPerUnit;
    int size;  // in units, as in <size> tags
    bool bold, italic, hasTags;
    float lineSpacing;
    int outline = 0;  // width of the outline; 0: none
};

class TextLines {
  public:
    struct Character {
        char32_t code;
        const Glyph* glyph;
        const Glyph* outline;  // null: no outline
        float x;               // from the start of its line
        int pixelSize;
        bool isBold, isItalic, hasColor;
        Color color;  // from its <color> tag, if hasColor
    };
    struct Line {
        int first, last;  // the range [first, last) of Characters()
        float width, ascent, height;
    };

    // Breaks the text into lines of at most this width. A width below 0 means no limit.
    void Set(std::string_view text, const TextStyle& style, float width);

    const std::vector<Character>& Characters() const { return characters_; }
    const std::vector<Line>& Lines() const { return lines_; }
    float Width() const;
    float Height() const { return height_; }

  private:
    void Read(std::string_view text, const TextStyle& style);
    void EndLine(int first, int last, const TextStyle& style);

    std::vector<Character> characters_;
    std::vector<Line> lines_;
    float height_ = 0;
};

}  // namespace engine

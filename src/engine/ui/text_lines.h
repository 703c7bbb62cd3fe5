// A text broken into lines, letter by letter. All measures are pixels.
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
    int outline = 0;  // in pixels
};

class TextLines {
  public:
    struct Letter {
        char32_t letter;
        const Glyph* glyph;
        const Glyph* outline;  // null: none
        float x;               // from the start of its line
        int pixelSize;
        bool isItalic, hasColor;
        Color color;  // of its tag
    };
    struct Line {
        int first, last;  // letters, the last one excluded
        float width, ascent, height;
    };

    // A width below 0 never wraps.
    void Set(std::string_view text, const TextStyle& style, float width);

    const std::vector<Letter>& Letters() const { return letters_; }
    const std::vector<Line>& Lines() const { return lines_; }
    float Width() const;
    float Height() const { return height_; }

  private:
    void Read(std::string_view text, const TextStyle& style);
    void EndLine(int first, int last, const TextStyle& style);

    std::vector<Letter> letters_;
    std::vector<Line> lines_;
    float height_ = 0;
};

}  // namespace engine

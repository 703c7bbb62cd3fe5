// Fonts. Each character is drawn once per size and cached in a texture.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

struct Glyph {
    const Texture* picture = nullptr;  // null: nothing to draw, as for a space
    Rect rect;                         // pixels, from the start of the character on the base line
    Rect uv;                           // the part of the texture, 0 to 1
    float advance = 0;
};

class Font : public Asset {
  public:
    // The largest font size, in pixels. Characters of larger text are drawn at this size.
    static constexpr int MaxPixels = 512;

    // Returns the image of a character, or an empty box if the font lacks the character. The
    // reference stays valid until `version` changes. An outline makes the character thicker by this
    // many pixels on all sides.
    virtual const Glyph& Get(char32_t character, int pixelSize, bool bold, int outline = 0) = 0;
    virtual float Ascent(int pixelSize) = 0;
    virtual float LineHeight(int pixelSize) = 0;

    // Releases the parts of the font files that were read, and the images of all characters if they
    // take much memory. Called before each frame is drawn.
    virtual void ReleaseMemory() {}
    std::uint32_t version = 0;  // changes when images are released

    // Returns the font of all texts without a font of their own. It contains Chinese characters.
    static const AssetRef<Font>& Default();
    // Loads a regular and a bold font file. If a file can't be read, its characters are blank and
    // an error is logged.
    static AssetRef<Font> Load(const std::string& path, const std::string& boldPath);
};

// Draws a line of text from a start on the base line and returns its width. Without a batch, this
// only measures the text.
float AddText(Batch* batch, Font& font, Vector2 start, std::string_view text, int pixelSize,
              Color color, bool bold = false);

}  // namespace engine

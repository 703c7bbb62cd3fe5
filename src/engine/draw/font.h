// Letters as pictures: each is drawn once for its size and kept in a texture.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

struct Glyph {
    const Texture* picture = nullptr;  // none: nothing to draw, as for a space
    Rect place;                        // in pixels, from the pen's position on the base line
    Rect uv;                           // 0 to 1
    float advance = 0;
};

class Font : public Asset {
  public:
    // Letters are drawn no larger than this, whatever is asked for.
    static constexpr int MostPixels = 512;

    // Stays where it is, as do its pixels, for as long as the font lives. A letter that the font
    // lacks comes as its empty box. With an outline, so many pixels wide, it is a letter that grew
    // by that much all around.
    virtual const Glyph& Get(char32_t letter, int pixelSize, bool bold, int outline = 0) = 0;
    virtual float Ascent(int pixelSize) = 0;
    virtual float LineHeight(int pixelSize) = 0;

    // The font of all texts that name no other; it has Chinese letters.
    static const AssetRef<Font>& Default();
    // Files with outlines, the second one for bold letters. Without a file its letters are empty
    // boxes, and a log line says why.
    static AssetRef<Font> Load(const std::string& path, const std::string& boldPath);
};

// One line of plain text that starts there, on its base line. Returns how wide it is; without a
// batch it only measures.
float AddText(Batch* batch, Font& font, Vector2 start, std::string_view text, int pixelSize,
              Color color, bool bold = false);

}  // namespace engine

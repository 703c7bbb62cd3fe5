// Letters as pictures: each is drawn once for its size and kept in a texture.
#pragma once

#include "engine/draw/texture.h"

namespace engine {

struct Glyph {
    Rect place;  // in pixels, from the pen's position on the base line
    Rect uv;     // 0 to 1
    float advance = 0;
};

class Font : public Asset {
  public:
    virtual const Glyph& Get(char32_t letter, int pixelSize, bool bold) = 0;
    virtual float Ascent(int pixelSize) = 0;
    virtual float LineHeight(int pixelSize) = 0;
    // The texture that holds the glyphs of this size; it may change when new ones are added.
    virtual const Texture* Picture(int pixelSize, bool bold) = 0;

    // The font of all texts that name no other; it has Chinese letters.
    static const AssetRef<Font>& Default();
};

}  // namespace engine

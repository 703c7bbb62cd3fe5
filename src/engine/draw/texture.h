// Pictures: a texture holds the pixels, a sprite is a part of one with borders that do not stretch.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/asset.h"
#include "engine/scene/math.h"

namespace engine {

class Texture : public Asset {
  public:
    Texture(int width, int height) : width(width), height(height), pixels(width * height) {}

    int width, height;
    // 0xAABBGGRR, the top row first. The colours are multiplied by their opacity, so that mixing
    // neighbours leaves no dark rims.
    std::vector<std::uint32_t> pixels;
    std::uint32_t version = 0;  // whoever changes the pixels counts it up

    // Half as wide and high, for where it is shown much smaller than it is.
    const Texture& Half() const;

    // A part of it as it looks at another size. From and to are pixels from the top left corner;
    // where they count down, it is mirrored.
    struct Stretch {
        Vector2 from, to;
        int width, height;
        friend bool operator==(const Stretch&, const Stretch&) = default;
    };
    // Kept while it is asked for again and again. Several threads may ask at once.
    std::shared_ptr<const Texture> Stretched(const Stretch& stretch) const;

  protected:
    void Free() override {
        pixels = {};
        half_ = nullptr;
        stretched_.clear();
    }

  private:
    struct Kept {
        Stretch stretch;
        std::shared_ptr<const Texture> picture;
    };
    // The one that was asked for last comes first.
    mutable std::vector<Kept> stretched_;
    mutable std::uint32_t stretchedVersion_ = 0;
    mutable std::unique_ptr<Texture> half_;
    mutable std::uint32_t halfVersion_ = 0;
};

// What a camera draws into instead of the screen. Borrowed from a pool: whoever is done gives it
// back, and the next who asks for that size gets the same one.
class RenderTexture final : public Texture {
  public:
    using Texture::Texture;

    static AssetRef<RenderTexture> GetTemporary(int width, int height);
    static void ReleaseTemporary(AssetRef<RenderTexture> texture);
};

class Sprite : public Asset {
  public:
    struct Border {
        float left = 0, bottom = 0, right = 0, top = 0;
    };

    static AssetRef<Sprite> Of(AssetRef<Texture> texture);  // all of it

    AssetRef<Texture> texture;
    Rect rect;  // in pixels of the texture, from its bottom left corner
    Border border;
    float pixelsPerUnit = 100;
};

}  // namespace engine

// Images: a texture holds the pixels, a sprite is a part of a texture with borders that do not
// stretch.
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
    // 0xAABBGGRR, the top row first. Colours are premultiplied by their alpha, which avoids dark
    // rims where neighbouring pixels are mixed.
    std::vector<std::uint32_t> pixels;
    // Increase this after changing the pixels. Otherwise, outdated scaled copies are drawn.
    std::uint32_t version = 0;

    // Returns the texture at half the width and height, for drawing it much smaller. The result is
    // cached.
    const Texture& Half() const;

    // A part of the texture, scaled to a size in pixels. `from` and `to` are two opposite corners
    // of the part, in pixels from the top left corner of the texture. Where `from` is greater than
    // `to`, the part is mirrored.
    struct Stretch {
        Vector2 from, to;
        int width, height;
        friend bool operator==(const Stretch&, const Stretch&) = default;
    };
    // Returns the scaled part. The most recently used ones are cached. Several threads may call
    // this at once.
    std::shared_ptr<const Texture> Stretched(const Stretch& stretch) const;
    // After every 4 MB of new scaled and halved copies, and at least every 600 frames, releases all
    // that were not used since the previous release. Otherwise, each step of a zoom and each closed
    // page would leave its copies in memory. The screen calls this before it draws a frame.
    static void ReleaseUnusedCopies();

  protected:
    void Free() override {
        pixels = {};
        half_ = nullptr;
        stretched_.clear();
    }

  private:
    struct Copy {
        Stretch stretch;
        std::shared_ptr<Texture> picture;  // null: released
        std::uint32_t version = 0;         // the `version` of the original when it was copied
        std::int64_t lastFrame = 0;        // the last frame that used it
    };
    struct AllCopies;

    // Sorted: the most recently used copy comes first.
    mutable std::vector<std::shared_ptr<Copy>> stretched_;
    mutable std::shared_ptr<Copy> half_;
};

// A texture that a camera draws to instead of the screen. GetTemporary() takes a texture of the
// given size from a pool, or creates one. ReleaseTemporary() gives it back to the pool.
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

    static AssetRef<Sprite> Of(AssetRef<Texture> texture);  // a sprite that shows the whole texture

    AssetRef<Texture> texture;
    Rect rect;  // in pixels of the texture, from its bottom left corner
    Border border;
    float pixelsPerUnit = 100;
};

}  // namespace engine

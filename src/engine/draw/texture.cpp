#include "engine/draw/texture.h"

#include <mutex>

#include "engine/draw/pixel.h"
#include "engine/draw/stretched_rows.h"
#include "engine/engine.h"

namespace engine {
namespace {

struct RenderTexturePool {
    std::vector<AssetRef<RenderTexture>> free;
};

}  // namespace

// The scaled and halved copies of all textures.
struct Texture::AllCopies {
    std::mutex mutex;  // for Stretched(), which several threads may call
    std::vector<std::weak_ptr<Copy>> copies;
    std::size_t newPixels = 0;     // of the copies that were made since the last release
    std::int64_t frame = 0;        // the number of the current frame
    std::int64_t lastRelease = 0;  // the last frame before the last release

    static AllCopies& Get() {
        static AllCopies all;
        return all;
    }
    // Returns the picture of a new or outdated copy, so that it can be drawn. A texture that a
    // camera draws changes in each frame, so its copies keep their memory: to get new memory would
    // take as long as drawing.
    Texture& Renew(const std::shared_ptr<Copy>& copy, int width, int height,
                   std::uint32_t version) {
        copy->version = version;
        // The screen's texture can also change its size.
        if (copy->picture.use_count() != 1 || copy->picture->width != width ||
            copy->picture->height != height) {
            copy->picture = std::make_shared<Texture>(width, height);
            copies.push_back(copy);
            newPixels += copy->picture->pixels.size();
        }
        return *copy->picture;
    }
};

void Texture::ReleaseUnusedCopies() {
    constexpr std::size_t MaxNewPixels = 1 << 20;
    constexpr int MaxFrames = 600;
    AllCopies& all = AllCopies::Get();
    if (all.newPixels > MaxNewPixels || all.frame - all.lastRelease > MaxFrames) {
        all.newPixels = 0;
        const std::int64_t oldest = std::exchange(all.lastRelease, all.frame);
        std::erase_if(all.copies, [&](const std::weak_ptr<Copy>& weak) {
            const std::shared_ptr<Copy> copy = weak.lock();
            if (copy && copy->lastFrame >= oldest) return false;
            if (copy) copy->picture = nullptr;
            return true;
        });
    }
    ++all.frame;
}

const Texture& Texture::Half() const {
    AllCopies& all = AllCopies::Get();
    if (!half_) half_ = std::make_shared<Copy>();
    half_->lastFrame = all.frame;
    if (half_->picture && half_->version == version) return *half_->picture;
    Texture& half = all.Renew(half_, std::max(width / 2, 1), std::max(height / 2, 1), version);
    const int right = width > 1, below = height > 1 ? width : 0;
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            const std::uint32_t* from = &pixels[2 * y * width + 2 * x];
            half.pixels[y * half.width + x] = Mix(Mix(from[0], from[right], 128),
                                                  Mix(from[below], from[below + right], 128), 128);
        }
    ++half.version;
    return half;
}

std::shared_ptr<const Texture> Texture::Stretched(const Stretch& stretch) const {
    AllCopies& all = AllCopies::Get();
    const std::lock_guard lock(all.mutex);
    constexpr std::size_t MaxCached = 32;  // scaled copies that each texture keeps
    auto found = std::ranges::find(
        stretched_, stretch, [](const auto& copy) -> const Stretch& { return copy->stretch; });
    if (found == stretched_.end()) {
        if (stretched_.size() >= MaxCached) stretched_.pop_back();
        found = stretched_.insert(stretched_.end(), std::make_shared<Copy>(stretch));
    }
    std::rotate(stretched_.begin(), found, found + 1);
    const std::shared_ptr<Copy>& copy = stretched_.front();
    copy->lastFrame = all.frame;
    // Keeps the halved textures too, because the next size needs them.
    for (const Texture* larger = this; larger->half_ && larger->half_->picture;
         larger = larger->half_->picture.get())
        larger->half_->lastFrame = all.frame;
    if (copy->picture && copy->version == version) return copy->picture;

    // A much smaller copy is made from a halved texture. Otherwise it would skip most pixels.
    const Texture* source = this;
    Stretch part = stretch;
    const auto isMuchSmaller = [&] {
        const Vector2 size = part.to - part.from;
        return std::abs(size.x) > 1.5f * static_cast<float>(part.width) &&
               std::abs(size.y) > 1.5f * static_cast<float>(part.height);
    };
    while (source->pixels.size() > 1 && isMuchSmaller()) {
        const Texture& half = source->Half();
        const Vector2 scale{static_cast<float>(half.width) / static_cast<float>(source->width),
                            static_cast<float>(half.height) / static_cast<float>(source->height)};
        part.from = part.from * scale;
        part.to = part.to * scale;
        source = &half;
    }
    Texture& picture = all.Renew(copy, part.width, part.height, version);
    StretchedRows rows(*source, part, 0, part.width);
    for (int y = 0; y < part.height; ++y) rows.Compute(y, &picture.pixels[y * part.width]);
    return copy->picture;
}

AssetRef<Sprite> Sprite::Of(AssetRef<Texture> texture) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = texture->name;
    sprite->rect = {0, 0, static_cast<float>(texture->width), static_cast<float>(texture->height)};
    sprite->texture = std::move(texture);
    return sprite;
}

AssetRef<RenderTexture> RenderTexture::GetTemporary(int width, int height) {
    auto& free = Engine::Part<RenderTexturePool>().free;
    const auto found = std::find_if(free.begin(), free.end(), [&](const auto& texture) {
        return texture->width == width && texture->height == height;
    });
    if (found == free.end())
        return std::make_shared<RenderTexture>(std::max(width, 1), std::max(height, 1));
    AssetRef<RenderTexture> texture = std::move(*found);
    free.erase(found);
    return texture;
}

void RenderTexture::ReleaseTemporary(AssetRef<RenderTexture> texture) {
    auto& free = Engine::Part<RenderTexturePool>().free;
    // If a texture were in the pool twice, two cameras would draw to it.
    if (!engine::Exists(texture) || std::find(free.begin(), free.end(), texture) != free.end())
        return;
    free.push_back(std::move(texture));
    // A page that shows another model needs the texture of the previous one again. Older ones would
    // only take up memory.
    constexpr std::size_t MaxFree = 1;
    if (free.size() > MaxFree) free.erase(free.begin());
}

}  // namespace engine

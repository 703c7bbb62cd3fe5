#include "engine/draw/texture.h"

#include "engine/draw/pixel.h"
#include "engine/engine.h"

namespace engine {
namespace {

struct RenderTexturePool {
    std::vector<AssetRef<RenderTexture>> free;
};

}  // namespace

const Texture& Texture::Half() const {
    if (half_ && halfVersion_ == version) return *half_;
    half_ = std::make_unique<Texture>(std::max(width / 2, 1), std::max(height / 2, 1));
    halfVersion_ = version;
    const int right = width > 1, below = height > 1 ? width : 0;
    for (int y = 0; y < half_->height; ++y)
        for (int x = 0; x < half_->width; ++x) {
            const std::uint32_t* from = &pixels[2 * y * width + 2 * x];
            half_->pixels[y * half_->width + x] = Mix(
                Mix(from[0], from[right], 128), Mix(from[below], from[below + right], 128), 128);
        }
    return *half_;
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
    // Given back twice, two cameras would draw over each other.
    if (engine::Exists(texture) && std::find(free.begin(), free.end(), texture) == free.end())
        free.push_back(std::move(texture));
}

}  // namespace engine

/*
 * Lends out render textures by exact size and pools the returned ones, so that a later request for
 * the same size needs no new texture. A texture is out of the pool while it is lent and gets back
 * in only through ReleaseTemporary().
 */
#include "engine/draw/texture.h"
#include "engine/engine.h"

namespace engine {
namespace {

struct RenderTexturePool {
    std::vector<AssetRef<RenderTexture>> free;
};

}  // namespace

AssetRef<RenderTexture> RenderTexture::GetTemporary(int width, int height) {
    auto& free = Engine::Part<RenderTexturePool>().free;
    const auto found = std::find_if(free.begin(), free.end(), [&](const auto& texture) {
        return texture->width == width && texture->height == height;
    });
    if (found == free.end())
        return std::make_shared<RenderTexture>(std::max(width, 1), std::max(height, 1));
    // Nothing is cleared here: a reused texture still holds the pixels of its last use.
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

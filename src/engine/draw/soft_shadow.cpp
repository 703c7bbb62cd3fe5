#include "engine/draw/soft_shadow.h"

#include <map>

#include "engine/engine.h"

namespace engine {
namespace {

using Plane = std::vector<float>;

// Blurs an image along its rows and returns it with rows and columns swapped. A second call
// therefore blurs the columns and swaps them back.
Plane BlurRows(const Plane& plane, int width, int height, const std::vector<float>& weights) {
    const int reach = static_cast<int>(weights.size()) / 2;
    Plane blurred(plane.size());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            float sum = 0;
            for (int i = std::max(-reach, -x); i <= std::min(reach, width - 1 - x); ++i)
                sum += plane[y * width + x + i] * weights[i + reach];
            blurred[x * height + y] = sum;
        }
    return blurred;
}

std::vector<float> BellWeights(int reach) {
    std::vector<float> weights;
    float sum = 0;
    for (int i = -reach; i <= reach; ++i) {
        const float distance = 2 * static_cast<float>(i) / static_cast<float>(std::max(reach, 1));
        weights.push_back(std::exp(-distance * distance / 2));
        sum += weights.back();
    }
    for (float& weight : weights) weight /= sum;
    return weights;
}

AssetRef<Sprite> Make(int width, int height, int radius, int soft) {
    const int wide = width + 2 * soft, high = height + 2 * soft;
    Plane plane(wide * high);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // Along one axis, returns the distance from a pixel to the centre of the nearest round
            // corner. Returns 0 for pixels between the two centres.
            const auto into = [radius](int at, int size) {
                return static_cast<float>(std::max({radius - at, at - (size - 1 - radius), 0}));
            };
            const float out = Length(Vector2{into(x, width), into(y, height)});
            plane[(y + soft) * wide + x + soft] = Clamp01(static_cast<float>(radius) + 0.5f - out);
        }
    const std::vector<float> weights = BellWeights(soft);
    plane = BlurRows(BlurRows(plane, wide, high, weights), high, wide, weights);

    auto texture = std::make_shared<Texture>(wide, high);
    for (std::size_t i = 0; i < plane.size(); ++i)
        texture->pixels[i] = static_cast<std::uint32_t>(plane[i] * 255 + 0.5f) * 0x01010101u;
    AssetRef<Sprite> sprite = Sprite::Of(texture);
    const float across = static_cast<float>((wide - 1) / 2),
                up = static_cast<float>((high - 1) / 2);
    sprite->border = {across, up, across, up};
    return sprite;
}

struct SoftShadows {
    std::map<std::array<int, 4>, AssetRef<Sprite>> sprites;
};

}  // namespace

AssetRef<Sprite> SoftShadow(Vector2 size, float radius, float soft) {
    // These limits save memory. Larger shadows would not fit on a screen.
    const int reach = std::clamp(static_cast<int>(std::round(soft)), 0, 200);
    const int round = std::clamp(static_cast<int>(std::round(radius)), 0, 1000);
    // Up to this size, each shadow gets its own sprite. Larger shadows differ only in the length of
    // their straight sides, so they share one sprite, which is stretched.
    const int maxSide = 2 * (round + reach) + 1;
    const auto side = [maxSide](float length) {
        return static_cast<int>(std::clamp(std::round(length), 1.0f, static_cast<float>(maxSide)));
    };
    const std::array key{side(size.x), side(size.y), round, reach};
    auto& sprites = Engine::Part<SoftShadows>().sprites;
    if (const auto found = sprites.find(key); found != sprites.end()) return found->second;
    // Each size of the window needs other shadows.
    constexpr std::size_t MaxUnused = 100;
    if (sprites.size() >= MaxUnused)
        std::erase_if(sprites, [](const auto& cached) { return cached.second.use_count() == 1; });
    return sprites[key] = Make(key[0], key[1], key[2], key[3]);
}

}  // namespace engine

#include "engine/draw/gradient.h"

namespace engine {
namespace {

// Finds the keys before and after this time and returns mix(before, after, t). t is the position
// between the two keys, from 0 to 1.
template <class Key, class Mix>
auto Between(const std::vector<Key>& keys, float time, Mix&& mix) {
    const auto next =
        std::find_if(keys.begin(), keys.end(), [time](const Key& key) { return key.time >= time; });
    if (next == keys.begin()) return mix(keys.front(), keys.front(), 0.0f);
    if (next == keys.end()) return mix(keys.back(), keys.back(), 0.0f);
    const Key& before = *(next - 1);
    return mix(before, *next, (time - before.time) / (next->time - before.time));
}

}  // namespace

Gradient Gradient::Between(Color from, Color to) {
    return {{{from, 0}, {to, 1}}, {{from.a, 0}, {to.a, 1}}};
}

Color Gradient::Evaluate(float time) const {
    Color color;
    if (!colorKeys.empty())
        color = engine::Between(colorKeys, time, [](const ColorKey& a, const ColorKey& b, float t) {
            return Lerp(a.color, b.color, t);
        });
    color.a =
        alphaKeys.empty()
            ? 1
            : engine::Between(alphaKeys, time, [](const AlphaKey& a, const AlphaKey& b, float t) {
                  return Lerp(a.alpha, b.alpha, t);
              });
    return color;
}

}  // namespace engine

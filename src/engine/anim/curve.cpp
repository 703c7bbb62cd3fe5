/*
 * Interpolates between keys, either with an easing function or with a smooth cubic. The
 * constructor sorts the keys and, without an ease, computes their slopes. Evaluate() relies on
 * that order and uses the cubic only if there are slopes.
 */
#include "engine/anim/curve.h"

#include <algorithm>

namespace engine {
namespace {

// Returns the slope at a key from the slopes before and after it. The result is small enough that
// the curve never goes above or below the values of its keys.
float SlopeBetween(float before, float after) {
    // This is the harmonic mean: 1 and 3 give 1.5. Slopes with opposite signs give 0, which
    // flattens a peak.
    return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

}  // namespace

Curve::Curve(std::vector<Key> keys, std::optional<Ease> ease, bool closed)
    : keys_(std::move(keys)), ease_(ease.value_or(Ease::Linear)) {
    std::stable_sort(keys_.begin(), keys_.end(),
                     [](const Key& a, const Key& b) { return a.time < b.time; });
    if (ease || keys_.size() < 2) return;
    slopes_.resize(keys_.size());
    const auto steepness = [this](std::size_t i) {
        const float time = keys_[i + 1].time - keys_[i].time;
        return time > 0 ? (keys_[i + 1].value - keys_[i].value) / time : 0;
    };
    const std::size_t last = keys_.size() - 1;
    for (std::size_t i = 1; i < last; ++i)
        slopes_[i] = SlopeBetween(steepness(i - 1), steepness(i));
    // In a loop, the last segment is followed by the first, so both ends share one slope.
    if (closed) slopes_[0] = slopes_[last] = SlopeBetween(steepness(last - 1), steepness(0));
}

float Curve::Evaluate(float time) const {
    if (keys_.empty()) return 0;
    // Finds the first key after the time, so the length below is above 0 even if keys share a
    // time.
    const auto next = std::upper_bound(keys_.begin(), keys_.end(), time,
                                       [](float t, const Key& key) { return t < key.time; });
    if (next == keys_.begin()) return next->value;
    const Key& from = next[-1];
    if (next == keys_.end()) return from.value;
    const float length = next->time - from.time;
    const float t = (time - from.time) / length;
    if (slopes_.empty()) return from.value + (next->value - from.value) * Eased(ease_, t);
    // The slopes are per second, so they are multiplied by the length to match t.
    const float* const slope = &slopes_[next - keys_.begin() - 1];
    const float rest = 1 - t;
    return rest * rest * ((1 + 2 * t) * from.value + t * length * slope[0]) +
           t * t * ((1 + 2 * rest) * next->value - rest * length * slope[1]);
}

}  // namespace engine

// A number that changes with time.
#pragma once

#include <optional>
#include <vector>

#include "engine/anim/ease.h"
#include "engine/files/json.h"

namespace engine {

class Curve {
  public:
    struct Key {
        float time = 0, value = 0;
    };

    Curve() = default;
    // Creates a curve through these keys. With an ease, this easing function is used between each
    // two keys. Without one, the curve is smooth, and flat at its highest and lowest keys. Its ends
    // are flat too, except in a closed curve, which repeats smoothly in a loop.
    explicit Curve(std::vector<Key> keys, std::optional<Ease> ease = {}, bool closed = false);

    // Returns the value at this time. Before the first key and after the last one, this is the
    // value of that key. Without keys, it is 0.
    float Evaluate(float time) const;
    float Length() const { return keys_.empty() ? 0 : keys_.back().time; }
    const std::vector<Key>& Keys() const { return keys_; }

  private:
    std::vector<Key> keys_;
    std::vector<float> slopes_;  // the slope at each key; empty if there is an ease
    Ease ease_ = Ease::Linear;
};

// Reads values by time, such as {0: 1, 0.3: 0, ease: OutBack}, where the ease is optional. A single
// number is a constant curve.
bool ReadJson(RecordReader& reader, const Json& json, Curve& curve);
// Reads values that consist of several numbers, such as {0: [0, -120], 0.3: [0, 0]}, and creates
// one curve for each number.
bool ReadCurves(RecordReader& reader, const Json& json, bool loops, std::vector<Curve>& curves);

}  // namespace engine

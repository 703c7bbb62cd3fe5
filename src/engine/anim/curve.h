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
    // Without an ease it passes smoothly through its keys, resting where it turns back and, unless
    // it is a closed one that repeats, at its ends.
    explicit Curve(std::vector<Key> keys, std::optional<Ease> ease = {}, bool closed = false);

    // Before the first key and behind the last it stays as it is there. 0 without keys.
    float Evaluate(float time) const;
    float Length() const { return keys_.empty() ? 0 : keys_.back().time; }
    const std::vector<Key>& Keys() const { return keys_; }

  private:
    std::vector<Key> keys_;
    std::vector<float> slopes_;  // at the keys, when there is no ease
    Ease ease_ = Ease::Linear;
};

// {0: 1, 0.3: 0} is written as times with values, maybe with {ease: OutBack}; or as one number that
// stays.
bool ReadJson(RecordReader& reader, const Json& json, Curve& curve);
// The same with values of several parts: {0: [0, -120], 0.3: [0, 0]}. A part has a curve.
bool ReadCurves(RecordReader& reader, const Json& json, bool loops, std::vector<Curve>& curves);

}  // namespace engine

// A colour that changes from time 0 to 1. Colour and alpha have separate keys.
#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/scene/math.h"

namespace engine {

struct ColorKey {
    Color color;  // its alpha is ignored
    float time = 0;
};
BOOST_DESCRIBE_STRUCT(ColorKey, (), (color, time))

struct AlphaKey {
    float alpha = 1;
    float time = 0;
};
BOOST_DESCRIBE_STRUCT(AlphaKey, (), (alpha, time))

struct Gradient {
    // Sorted by time. Without colour keys the colour is white, without alpha keys it is opaque.
    std::vector<ColorKey> colorKeys;
    std::vector<AlphaKey> alphaKeys;

    static Gradient Between(Color from, Color to);
    Color Evaluate(float time) const;
};
BOOST_DESCRIBE_STRUCT(Gradient, (), (colorKeys, alphaKeys))

}  // namespace engine

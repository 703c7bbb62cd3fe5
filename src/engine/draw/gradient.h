// A colour that changes along the way from 0 to 1. Colours and opacities have keys of their own.
#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/scene/math.h"

namespace engine {

struct ColorKey {
    Color color;  // its opacity is ignored
    float time = 0;
};
BOOST_DESCRIBE_STRUCT(ColorKey, (), (color, time))

struct AlphaKey {
    float alpha = 1;
    float time = 0;
};
BOOST_DESCRIBE_STRUCT(AlphaKey, (), (alpha, time))

struct Gradient {
    // In the order of their times. Without keys it is white; without alpha keys nothing shines
    // through.
    std::vector<ColorKey> colorKeys;
    std::vector<AlphaKey> alphaKeys;

    static Gradient Between(Color from, Color to);
    Color Evaluate(float time) const;
};
BOOST_DESCRIBE_STRUCT(Gradient, (), (colorKeys, alphaKeys))

}  // namespace engine

// Easing functions, which speed up or slow down a value on its way.
#pragma once

#include <boost/describe/enum.hpp>

namespace engine {

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InCirc,
    OutCirc,
    InOutCirc,
    OutBack,
    OutBounce
};
BOOST_DESCRIBE_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic,
                    OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint,
                    InOutQuint, InCirc, OutCirc, InOutCirc, OutBack, OutBounce)

constexpr float DefaultOvershoot = 1.70158f;

// Converts the elapsed share of the time, from 0 to 1, into the share of the change. It is exactly
// 0 at the start and exactly 1 at the end. The overshoot sets how far OutBack goes beyond the end
// value.
float Eased(Ease ease, float time, float overshoot = DefaultOvershoot);

}  // namespace engine

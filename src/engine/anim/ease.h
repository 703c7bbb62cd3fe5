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

// Returns the share of the way after this share of the time. The result is exactly 0 and 1 at the
// ends. The overshoot is how far OutBack goes beyond the goal.
float Eased(Ease ease, float time, float overshoot = DefaultOvershoot);

}  // namespace engine

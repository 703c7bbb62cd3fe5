// How a value hurries and slows on its way.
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

// The part of the way that is done when that part of the time has passed: exactly 0 and 1 at the
// ends. The overshoot is OutBack's: how far it goes beyond its goal.
float Eased(Ease ease, float time, float overshoot = DefaultOvershoot);

}  // namespace engine

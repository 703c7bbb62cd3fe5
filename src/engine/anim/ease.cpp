#include "engine/anim/ease.h"

#include <tweeny/easing.h>

namespace engine {
namespace {

using tweeny::easing;

template <const auto& Curve>
float Run(float time) {
    return Curve.run(time, 0.0f, 1.0f);
}

// One function for each value of Ease, in the same order. The last two values are missing, because
// they are handled separately.
constexpr float (*Curves[])(float) = {
    Run<easing::linear>,          Run<easing::sinusoidalIn>, Run<easing::sinusoidalOut>,
    Run<easing::sinusoidalInOut>, Run<easing::quadraticIn>,  Run<easing::quadraticOut>,
    Run<easing::quadraticInOut>,  Run<easing::cubicIn>,      Run<easing::cubicOut>,
    Run<easing::cubicInOut>,      Run<easing::quarticIn>,    Run<easing::quarticOut>,
    Run<easing::quarticInOut>,    Run<easing::quinticIn>,    Run<easing::quinticOut>,
    Run<easing::quinticInOut>,    Run<easing::circularIn>,   Run<easing::circularOut>,
    Run<easing::circularInOut>,
};

}  // namespace

float Eased(Ease ease, float time, float overshoot) {
    if (time <= 0) return 0;
    if (time >= 1) return 1;
    if (ease == Ease::OutBounce) return easing::bounceOut.run(time, 0.0f, 1.0f);
    if (ease == Ease::OutBack) {
        const float left = time - 1;
        return left * left * ((overshoot + 1) * left + overshoot) + 1;
    }
    return Curves[static_cast<int>(ease)](time);
}

}  // namespace engine

// Tables with the sine and the tangent of the angles from 0 to 90 degrees, in equal steps and as
// raw Fix64 values. The build generates them.
#pragma once

#include <cstdint>

constexpr int LutSize = 205887;
extern const int64_t SinLut[LutSize];
extern const int64_t TanLut[LutSize];

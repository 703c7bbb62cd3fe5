// Sine and tangent of a quarter turn in equal steps, as raw Fix64 values. The build writes them.
#pragma once

#include <cstdint>

constexpr int LutSize = 205887;
extern const int64_t SinLut[LutSize];
extern const int64_t TanLut[LutSize];

// Random numbers for everything that may differ between devices. With the same seed, a run gets the
// same numbers again.
#pragma once

#include <cstdint>

#include "engine/scene/math.h"

namespace engine {

class Random {
  public:
    static void Seed(std::uint64_t seed);
    static int Range(int min, int end);  // in [min, end)
    static float Range(float min, float max);
    static Vector3 InsideSphere();  // a point in a sphere of radius 1
};

}  // namespace engine

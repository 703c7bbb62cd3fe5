// The general source of chance, for what need not be the same on every machine. Tests seed it.
#pragma once

#include <cstdint>

#include "engine/scene/math.h"

namespace engine {

class Random {
  public:
    static void Seed(std::uint64_t seed);
    static int Range(int least, int above);  // never the upper bound
    static float Range(float least, float most);
    static Vector3 InsideSphere();  // of radius 1
};

}  // namespace engine

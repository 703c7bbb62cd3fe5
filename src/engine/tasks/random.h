// Random numbers for effects and other results that may differ between devices. After Seed() with
// the same number, they repeat.
#pragma once

#include <cstdint>

namespace engine {

class Random {
  public:
    static void Seed(std::uint64_t seed);
    static int Range(int min, int end);  // in [min, end)
    static float Range(float min, float max);
};

}  // namespace engine

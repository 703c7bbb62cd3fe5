#include "engine/tasks/random.h"

#include <random>

#include "engine/engine.h"

namespace engine {
namespace {

struct Source {
    std::mt19937_64 bits{std::random_device{}()};
};

std::uint64_t Bits() {
    return Engine::Part<Source>().bits();
}

}  // namespace

void Random::Seed(std::uint64_t seed) {
    Engine::Part<Source>().bits.seed(seed);
}

// Does not use the distributions of the standard library, because their results differ between
// implementations.
int Random::Range(int min, int end) {
    if (end <= min) return min;
    const std::uint64_t span = std::int64_t{end} - min;
    return static_cast<int>(min + static_cast<std::int64_t>(Bits() % span));
}

float Random::Range(float min, float max) {
    return min + (max - min) * static_cast<float>(Bits() >> 40) / float((1 << 24) - 1);
}

}  // namespace engine

// The random numbers of the simulation. Each number depends on the previous one, so a change in the
// number or the order of draws changes everything that happens later in a match.
#pragma once

#include "match/fix/fix64.h"

class Fix64Random {
  public:
    explicit constexpr Fix64Random(int64_t initialSeed) : seed_(initialSeed) {}

    constexpr void SyncSeed(int64_t seed) { seed_ = seed; }
    constexpr int64_t GetSeed() const { return seed_; }

    // Returns a whole number in [0, 2^30].
    constexpr Fix64 NextFix64() { return Fix64(Next()); }
    // Returns a number in [minValue, maxValue].
    constexpr Fix64 NextInRange(Fix64 minValue, Fix64 maxValue) {
        const Fix64 fraction = Fix64::FromRaw(Next() * 4);  // the random number divided by 2^30
        return minValue + fraction * (maxValue - minValue);
    }

  private:
    static constexpr int64_t Modulus = int64_t{1} << 30, Multiplier = 48271, Increment = 12345;

    constexpr int64_t Next() {
        seed_ =
            static_cast<int64_t>(static_cast<uint64_t>(seed_) * Multiplier + Increment) % Modulus;
        return seed_ < 0 ? -Shorten(-seed_) : Shorten(seed_);
    }
    // Rounds to 24 significant bits, halves to the even value, as a conversion to float would do.
    static constexpr int64_t Shorten(int64_t value) {
        int spare = 0;
        while (value >> spare >= int64_t{1} << 24) ++spare;
        if (spare == 0) return value;
        const int64_t isOdd = (value >> spare) & 1;
        return (value + (int64_t{1} << (spare - 1)) - 1 + isOdd) >> spare << spare;
    }

    int64_t seed_;
};

/*
 * Checks the vectors, boxes and random numbers built on Fix64. The random test depends on its
 * order of calls, because each draw replaces the seed.
 */
#include <gtest/gtest.h>

#include "match/fix/fix64_2.h"
#include "match/fix/fix64_bounds.h"
#include "match/fix/fix64_random.h"

TEST(Fix64Vectors, CalculatesProductsLengthsAndRotations) {
    EXPECT_EQ(Fix64_3::Cross(Fix64_3::right, Fix64_3::up), Fix64_3::forward);
    // A vector of length 0 has no direction and stays zero instead of causing a division by zero.
    EXPECT_EQ(Fix64_3().Nomalize(), Fix64_3());
    const Fix64_3 unit = Fix64_3(3, 0, 4).Nomalize();
    EXPECT_LE(std::abs((unit.x - Fix64(0.6)).GetRaw()), 1);
    EXPECT_LE(std::abs((unit.z - Fix64(0.8)).GetRaw()), 1);
    // Unlike Fix64::Lerp(), the vector version does not limit the factor to 1.
    EXPECT_EQ(Fix64_3::Lerp({0, 0, 0}, {1, 1, 1}, 2), Fix64_3(2, 2, 2));
    EXPECT_EQ(Fix64_3::Distance({1, 2, 3}, {1, 5, 7}), 5);
    EXPECT_EQ(Fix64_3::RotateToAlignY(Fix64_3::up, {1, 2, 3}), Fix64_3(1, 2, 3));
    // The constructor with two values takes x and z and sets y to 0.
    EXPECT_EQ(Fix64_3(0.3f, 1.0f), Fix64_3(Fix64(0.3f), 0, 1));
    EXPECT_EQ(Fix64_3(1, 2, 3).ToString(), "Position: (1,2,3)");

    EXPECT_EQ(Fix64_2(3, -4).Magnitude(), 5);
    EXPECT_EQ(Fix64_2(1, -1).Reflect(Fix64_2::up), Fix64_2(1, 1));
    const Fix64_2 turned = Fix64_2::Rotate(Fix64_2::right, 90);
    EXPECT_NEAR(static_cast<float>(turned.x), 0, 1e-6);
    EXPECT_NEAR(static_cast<float>(turned.y), 1, 1e-6);
}

TEST(Fix64Bounds, ContainsItsCornersAndExpandsOnAllSides) {
    Fix64Bounds bounds({0, 0, 0}, {2, 4, 6});
    EXPECT_EQ(bounds.Min(), Fix64_3(-1, -2, -3));
    EXPECT_TRUE(bounds.Contains({1, 2, 3}));
    EXPECT_FALSE(bounds.Contains({1, 2, Fix64(3) + Fix64::FromRaw(1)}));
    // Expand() moves each side by 1, so each dimension grows by 2.
    bounds.Expand(1);
    EXPECT_EQ(bounds, Fix64Bounds({0, 0, 0}, {4, 6, 8}));
}

TEST(Fix64Random, ProducesTheSameNumbersOnEveryMachine) {
    Fix64Random random(Fix64::One.GetRaw());
    // The seed 12345 is scaled by 2^30, which gives about 0.00115 of the range's 100.
    EXPECT_EQ(random.NextInRange(0, 100), 100 * (Fix64(12345) / (1 << 30)));
    EXPECT_EQ(random.GetSeed(), 12345);
    // An empty range returns its only value but still advances the seed.
    EXPECT_EQ(random.NextInRange(7, 7), 7);
    EXPECT_EQ(random.GetSeed(), 595917840);
    EXPECT_EQ(random.NextFix64(), 6602025);

    // NextFix64() returns the seed with the precision of a float. The lowest digits are rounded.
    for (int i = 0; i < 10'000; ++i) {
        // For example, a seed of 595917840 would be returned as 595917824, because floats of this
        // size are 64 apart.
        const Fix64 drawn = random.NextFix64();
        ASSERT_EQ(drawn, Fix64(static_cast<float>(random.GetSeed())));
    }
}

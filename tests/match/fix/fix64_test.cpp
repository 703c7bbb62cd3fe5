/*
 * Checks the fixed-point number type that the match logic calculates with. A Fix64 stores its
 * value times 2^32 in a 64-bit integer, so most tests compare raw integers and notice a change of
 * a single step. Results beyond the range stop at its limits, and functions without a mathematical
 * result throw. Random quotients and roots are verified with separate integer arithmetic, angle
 * functions against the standard library.
 */
#include "match/fix/fix64.h"

#include <gtest/gtest.h>

#include <random>
#include <stdexcept>

namespace {

constexpr Fix64 Raw(int64_t raw) {
    return Fix64::FromRaw(raw);
}
// The smallest positive value, 2^-32 or about 2.3e-10.
constexpr Fix64 SmallestStep = Fix64::FromRaw(1);

// Pairs a calculated value with the raw integer it must have.
struct Case {
    Fix64 result;
    int64_t raw;
};

}  // namespace

TEST(Fix64, ArithmeticStopsAtTheLimitsOfTheRange) {
    const Fix64 max = Fix64::MaxValue, min = Fix64::MinValue, big = 1 << 20;
    // The first row names std::pair, and the compiler derives the type of the other rows from it.
    // The negation rows matter because -min has no counterpart in 64 bits. The remainder of min
    // and -1 would overflow in plain integer arithmetic. FastAdd and FastAbs do not stop at the
    // limits: they wrap around to min.
    for (const auto& [result, expected] : {
             std::pair{max + SmallestStep, max},
             {min - SmallestStep, min},
             {min + min, min},
             {0 - min, max},
             {-min, max},
             {Fix64::Abs(min), max},
             {max * 2, max},
             {max * max, max},
             {big * -big, min},
             {min * -1, max},
             {max / SmallestStep, max},
             {min / SmallestStep, min},
             {min / Fix64(-1), max},
             {max / Fix64::Half, max},
             {Fix64::Ceiling(max), max},
             {Fix64(1e30), max},
             {Fix64(-1e30f), min},
             {min % Raw(-1), Fix64(0)},
             {Fix64::FastAdd(max, SmallestStep), min},
             {Fix64::FastAbs(min), min},
         })
        EXPECT_EQ(result.GetRaw(), expected.GetRaw());
}

TEST(Fix64, RoundingIsBitExact) {
    const Fix64 tenth(0.1f), third = Fix64(1) / 3;
    // Products are rounded down, quotients to the nearest value. The square of 0.1f is about
    // 42949674.2 raw steps, so its negative becomes -42949675, while -1/3 gives -1431655765.
    // Conversions from double drop the fraction: 0.02 is 85899345.9 steps and becomes 85899345.
    // The float 0.02f is one step smaller, so the two literals are not interchangeable. Round()
    // takes halves to the even neighbour, and Lerp() limits its factor to 0 to 1.
    const Case cases[] = {
        {tenth * tenth, 42949674},
        {-tenth * tenth, -42949675},  // rounded towards negative infinity
        {third, 1431655765},
        {-third, -1431655765},
        {Fix64::One / Fix64::MaxValue, 2},
        {Fix64(-5) * 3, -15ll << 32},
        {Fix64(1.5f), 6442450944},
        {Fix64(0.02f), 85899344},
        {Fix64(0.02), 85899345},
        {Fix64(-0.02), -85899345},
        {Fix64(std::nan("")), 0},
        {Fix64::Rad2Deg, 246083502080},
        {Fix64::Round(Fix64(2.5)), 2ll << 32},
        {Fix64::Round(Fix64(3.5)), 4ll << 32},
        {Fix64::Round(Fix64(-2.5)), -2ll << 32},
        {Fix64::Floor(Fix64(-0.5)), -1ll << 32},
        {Fix64::Lerp(2, 4, 2), 4ll << 32},
        {Fix64::Lerp(2, 4, -1), 2ll << 32},
        {Fix64::Sqrt(0), 0},
        {Fix64::Sqrt(4), 2ll << 32},
        {Fix64::Sqrt(2), 6074001000},
        {Fix64::Pow(2, 10), 1024ll << 32},
        {Fix64::Pow2(-1), 1ll << 31},
        {Fix64::Log2(8), 3ll << 32},
    };
    for (const Case& c : cases) EXPECT_EQ(c.result.GetRaw(), c.raw);
    // The conversion to an integer rounds down, not towards zero.
    EXPECT_EQ(static_cast<int64_t>(Fix64(-0.5)), -1);
    EXPECT_EQ(static_cast<float>(SmallestStep), 2.3283064e-10f);
    EXPECT_NEAR(static_cast<double>(Fix64::Pow(Fix64(2.5), Fix64(1.5))), 3.952847, 1e-5);
    EXPECT_NEAR(static_cast<double>(Fix64::Ln(10)), 2.302585, 1e-6);
}

// Calculates random quotients a second time by long division, and squares the roots to check them.
TEST(Fix64, QuotientsAndRootsAreRoundedToTheNearestValue) {
    std::mt19937_64 random(1);
    for (int i = 0; i < 100'000; ++i) {
        // The random shift yields numbers of very different sizes, from one bit up to 63 bits.
        // Setting the lowest bit of y below keeps the divisor from being 0.
        const Fix64 x = Raw(static_cast<int64_t>(random() >> (1 + random() % 63)));
        const Fix64 y = Raw(static_cast<int64_t>(random() >> (1 + random() % 63)) | 1);
        uint64_t quotient = x.GetRaw() / y.GetRaw(), rest = x.GetRaw() % y.GetRaw();
        bool fits = quotient < 1u << 31;
        // Produces 32 fractional bits and one more for rounding. For 1 / 3 the quotient is then
        // 2863311530, and adding 1 and halving gives 1431655765. The rest stays below y, so
        // doubling it fits into 64 unsigned bits.
        for (int bit = 0; bit < 33; ++bit) {
            rest *= 2;
            quotient = quotient * 2 + (rest >= static_cast<uint64_t>(y.GetRaw()));
            if (quotient & 1) rest -= y.GetRaw();
        }
        // An integer part of 2^31 or more exceeds the range, so the division must return the
        // limit.
        const int64_t expected = fits ? static_cast<int64_t>((quotient + 1) / 2) : INT64_MAX;
        ASSERT_EQ((x / y).GetRaw(), expected) << x.GetRaw() << " / " << y.GetRaw();
        ASSERT_EQ((-x / y).GetRaw(), fits ? -expected : INT64_MIN);

        __extension__ using Int128 = __int128;
        // Rounding errors are most likely for square numbers and their neighbours.
        const int64_t whole = y.GetRaw() >> 32;
        // With whole = 0, the neighbour below the square is -1, which has no root and is skipped.
        for (const int64_t raw : {x.GetRaw(), (whole * whole) + i % 3 - 1}) {
            if (raw < 0) continue;
            // The root r of s is correctly rounded if (r - 0.5)^2 < s < (r + 0.5)^2. For integers
            // this means r*r - r < s <= r*r + r. The shifted square needs up to 95 bits, hence the
            // 128-bit type. A root of 0 is exempt, because 0 < 0 is false.
            const Int128 root = Fix64::Sqrt(Raw(raw)).GetRaw(), square = static_cast<Int128>(raw)
                                                                         << 32;
            ASSERT_TRUE(root * root - root < square || root == 0) << raw;
            ASSERT_TRUE(square <= root * root + root) << raw;
        }
    }
    EXPECT_EQ(Fix64::Sqrt(Fix64::MaxValue).GetRaw(), 199032864766430);
}

TEST(Fix64, AngleFunctionsAreBitExactAndAccurate) {
    const Case cases[] = {
        {Fix64::Sin(0), 0},
        {Fix64::Sin(Fix64::PiOver2), 1ll << 32},
        {Fix64::Cos(0), 1ll << 32},
        {Fix64::Sin(30 * Fix64::DegreeToRad), 2147483658},
        {Fix64::Atan2(0, 0), 0},
        {Fix64::Atan2(1, 0), Fix64::PiOver2.GetRaw()},
        {Fix64::Atan2(-1, 0), -Fix64::PiOver2.GetRaw()},
        {Fix64::Atan2(0, -1), Fix64::Pi.GetRaw()},
        {Fix64::Acos(1), 0},
        {Fix64::Acos(0), Fix64::PiOver2.GetRaw()},
    };
    for (const Case& c : cases) EXPECT_EQ(c.result.GetRaw(), c.raw);

    for (int degrees = -1000; degrees <= 1000; degrees += 7) {
        const Fix64 angle = degrees * Fix64::DegreeToRad;
        // The reference uses the angle after its conversion to Fix64, so the rounding of the angle
        // does not count as an error of the function.
        const double exact = static_cast<double>(angle);
        EXPECT_NEAR(static_cast<double>(Fix64::Sin(angle)), std::sin(exact), 1e-8) << degrees;
        EXPECT_NEAR(static_cast<double>(Fix64::Cos(angle)), std::cos(exact), 1e-8) << degrees;
        EXPECT_NEAR(static_cast<double>(Fix64::FastSin(angle)), std::sin(exact), 1e-4) << degrees;
        EXPECT_NEAR(static_cast<double>(Fix64::FastCos(angle)), std::cos(exact), 1e-4) << degrees;
        const double tan = std::tan(exact);
        if (std::abs(tan) < 100) {
            // The slope of the tangent is 1 + tan^2, so the same error in the angle causes a
            // larger error near the poles. Values from 100 on are skipped.
            EXPECT_NEAR(static_cast<double>(Fix64::Tan(angle)), tan, 1e-8 * (1 + tan * tan));
        }
        EXPECT_LE(std::abs((Fix64::Sin(-angle) + Fix64::Sin(angle)).GetRaw()), 4) << degrees;
    }
    for (double x = -0.95; x < 1; x += 0.05) {
        EXPECT_NEAR(static_cast<double>(Fix64::Acos(Fix64(x))), std::acos(x), 1e-7) << x;
        EXPECT_NEAR(static_cast<double>(Fix64::Atan2(Fix64(x), Fix64(-0.3))), std::atan2(x, -0.3),
                    5e-3);
    }
}

TEST(Fix64, ThrowsIfAFunctionHasNoResult) {
    EXPECT_THROW(Fix64(1) / 0, std::domain_error);
    EXPECT_THROW(Fix64::Pow(0, -1), std::domain_error);
    EXPECT_THROW(Fix64::Sqrt(-1), std::domain_error);
    EXPECT_THROW(Fix64::Ln(0), std::domain_error);
    // Negative bases are refused even if the exponent is a whole number.
    EXPECT_THROW(Fix64::Pow(-2, 2), std::domain_error);
    EXPECT_THROW(Fix64::Acos(Fix64(1) + SmallestStep), std::domain_error);
}

TEST(Fix64, PrintsAtMostTwoDecimals) {
    // Trailing zeros are dropped after rounding, so 0.999 prints as "1". A tiny negative number
    // prints without a minus sign.
    for (const auto& [value, text] : {
             std::pair{Fix64(0), "0"},
             {Fix64(100), "100"},
             {Fix64(1.5), "1.5"},
             {Fix64(-3.14159), "-3.14"},
             {Fix64(0.999), "1"},
             {-SmallestStep, "0"},
             {Fix64::MinValue, "-2147483648"},
         })
        EXPECT_EQ(value.ToString(), text);
}

/*
 * Text output, roots, powers and logarithms of Fix64. Pow() combines Log2() and Pow2(), and Ln()
 * scales Log2().
 */
#include "match/fix/fix64.h"

#include <fmt/format.h>

#include <cmath>
#include <stdexcept>

void Fix64::FailDivision() {
    throw std::domain_error("Fix64: division by zero");
}

std::string Fix64::ToString() const {
    // Rounds to hundredths. The product can exceed 64 bits.
    const auto cents = static_cast<uint64_t>(
        (static_cast<UInt128>(Magnitude(raw_)) * 100 + (uint64_t{1} << 31)) >> FractionalPlaces);
    // Without the test of cents, -0.001 would become "-0".
    std::string text =
        fmt::format("{}{}.{:02}", raw_ < 0 && cents ? "-" : "", cents / 100, cents % 100);
    // The point stops the search, so 100 keeps its zeros.
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text;
}

Fix64 Fix64::Sqrt(Fix64 x) {
    if (x.raw_ < 0) throw std::domain_error("x: Negative value passed to Sqrt");
    if (x.raw_ == 0) return x;
    // A double has 53 bits and the root at most 48, so this estimate is off by at most 1. The
    // correction below makes the result the same on every machine.
    auto root = static_cast<std::int64_t>(std::sqrt(static_cast<double>(x.raw_)) * 0x1p16 + 0.5);
    // The square of the root differs only slightly from raw_ * 2^32, so 64 bits are enough for the
    // difference.
    const auto unsignedRoot = static_cast<std::uint64_t>(root);
    const auto rest = static_cast<std::int64_t>((static_cast<std::uint64_t>(x.raw_) << 32) -
                                                unsignedRoot * unsignedRoot);
    // The root is rounded to the nearest value: the midpoint to the next root lies root + 1/4
    // above the square.
    if (rest > root) ++root;
    if (rest <= -root) --root;
    return FromRaw(root);
}

Fix64 Fix64::Pow2(Fix64 x) {
    constexpr Fix64 Ln2 = FromRaw(2977044471);
    if (x == 0) return 1;
    const bool negative = x < 0;
    if (negative) x = -x;
    if (x == 1) return negative ? Half : Two;
    // 2^31 is already above MaxValue.
    if (x >= 31) return negative ? One / MaxValue : MaxValue;

    const Fix64 fraction = x - Floor(x);
    Fix64 result = 1, term = 1;
    for (int i = 1; term != 0; ++i) {
        // The next term of the power series of e^(fraction * Ln2). The terms shrink until they are
        // 0.
        term = FastMul(FastMul(fraction, term), Ln2) / i;
        result += term;
    }
    // The whole part is a shift: for 2.5, about 1.414 is shifted by 2 to 5.657.
    result = FromRaw(result.raw_ << static_cast<int>(x));
    return negative ? One / result : result;
}

Fix64 Fix64::Log2(Fix64 x) {
    if (x <= 0) throw std::domain_error("x: Non-positive value passed to Ln");
    Fix64 result;
    // Brings x into [1, 2) and counts the shifts: 8 becomes 1 with a result of 3.
    for (; x < 1; x = FromRaw(x.raw_ << 1)) result -= 1;
    for (; x >= 2; x = FromRaw(x.raw_ >> 1)) result += 1;
    for (int64_t bit = Half.raw_; bit != 0; bit >>= 1) {
        // Squaring doubles the logarithm, so reaching 2 means that the next binary digit is 1.
        x = FastMul(x, x);
        if (x < 2) continue;
        x.raw_ >>= 1;
        result.raw_ += bit;
    }
    return result;
}

Fix64 Fix64::Ln(Fix64 x) {
    return FastMul(Log2(x), FromRaw(2977044471));
}

Fix64 Fix64::Pow(Fix64 b, Fix64 exp) {
    if (b == 1 || exp == 0) return 1;
    // For a negative exponent, the division by zero throws.
    if (b == 0) return exp < 0 ? One / b : Zero;
    // Log2() throws for a negative b, even if the exponent is whole.
    return Pow2(exp * Log2(b));
}

#include <algorithm>
#include <bit>
#include <stdexcept>

#include "match/fix/fix64.h"
#include "match/fix/trig_tables.h"

namespace {

constexpr Fix64 LutInterval = Fix64(LutSize - 1) / Fix64::PiOver2;

// An angle reduced to the first quarter of a turn. The flags tell how to mirror the sine curve to
// get the value for the original angle.
struct QuarterAngle {
    Fix64 angle;
    bool flipHorizontal, flipVertical;

    int TableIndex(int steps) const { return flipHorizontal ? LutSize - 1 - steps : steps; }
    Fix64 ApplySign(Fix64 sine) const {
        return flipVertical ? Fix64::FromRaw(-sine.GetRaw()) : sine;
    }
};

QuarterAngle ClampSinValue(Fix64 x) {
    // Remove whole turns by subtracting large multiples of 2 pi first and smaller ones later. The
    // large multiples are more accurate than a multiple of the rounded constant PiTimes2.
    constexpr uint64_t LargeTurns = 7244019458077122842;  // 2 pi * 2^60
    const bool negative = x < 0;
    auto rest = static_cast<uint64_t>(Fix64::FastAbs(x).GetRaw());
    // Skip the multiples that are larger than the angle.
    for (int i = std::max(std::countl_zero(rest) - 1, 0); i < 29; ++i)
        if (rest >= LargeTurns >> i) rest %= LargeTurns >> i;
    Fix64 angle = Fix64::FromRaw(static_cast<int64_t>(rest));
    if (negative) angle = Fix64::PiTimes2 - angle;

    QuarterAngle result{};
    result.flipVertical = angle >= Fix64::Pi;
    while (angle >= Fix64::Pi) angle -= Fix64::Pi;
    result.flipHorizontal = angle >= Fix64::PiOver2;
    result.angle = result.flipHorizontal ? angle - Fix64::PiOver2 : angle;
    return result;
}

// The position of an angle between two entries of the sine or tangent table, for interpolation.
struct TablePosition {
    int index, neighbour;  // the nearest entry and the one on the other side of the angle
    Fix64 error;

    explicit TablePosition(Fix64 angle) {
        const Fix64 position = Fix64::FastMul(angle, LutInterval);
        const Fix64 nearest = Fix64::Round(position);
        error = position - nearest;
        index = static_cast<int>(nearest);
        neighbour = index + Fix64::Sign(error);
    }
    Fix64 Difference(int64_t nearest, int64_t second) const {
        return Fix64::FastMul(error, Fix64::FastAbs(Fix64::FromRaw(nearest - second)));
    }
};

// Adds a quarter of a turn to an angle: the cosine of x is the sine of the result.
Fix64 AddQuarterTurn(Fix64 x) {
    return Fix64::FastAdd(x, x > 0 ? -(Fix64::Pi + Fix64::PiOver2) : Fix64::PiOver2);
}

}  // namespace

Fix64 Fix64::Sin(Fix64 x) {
    const QuarterAngle quarter = ClampSinValue(x);
    const TablePosition position(quarter.angle);
    const int64_t nearest = SinLut[quarter.TableIndex(position.index)];
    const Fix64 delta =
        position.Difference(nearest, SinLut[quarter.TableIndex(position.neighbour)]);
    return quarter.ApplySign(quarter.flipHorizontal ? FromRaw(nearest) - delta
                                                    : FromRaw(nearest) + delta);
}

Fix64 Fix64::Cos(Fix64 x) {
    return Sin(AddQuarterTurn(x));
}

Fix64 Fix64::FastSin(Fix64 x) {
    const QuarterAngle quarter = ClampSinValue(x);
    const auto index = static_cast<int>(std::min<int64_t>(quarter.angle.raw_ >> 15, LutSize - 1));
    return quarter.ApplySign(FromRaw(SinLut[quarter.TableIndex(index)]));
}

Fix64 Fix64::FastCos(Fix64 x) {
    return FastSin(AddQuarterTurn(x));
}

Fix64 Fix64::Tan(Fix64 x) {
    Fix64 angle = x % Pi;
    bool flip = angle < 0;
    if (flip) angle = -angle;
    if (angle > PiOver2) {
        flip = !flip;
        angle = Pi - angle;
    }
    const TablePosition position(angle);
    const int64_t nearest = TanLut[position.index];
    const Fix64 result =
        FastAdd(FromRaw(nearest), position.Difference(nearest, TanLut[position.neighbour]));
    return flip ? -result : result;
}

Fix64 Fix64::Acos(Fix64 x) {
    if (x < -1 || x > 1) throw std::domain_error("x: outside -1..1, passed to Acos");
    if (x == 1) return 0;
    if (x == 0) return PiOver2;
    const Fix64 result = Atan(Sqrt(1 - x * x) / x);
    return x < 0 ? result + Pi : result;
}

Fix64 Fix64::Atan(Fix64 z) {
    if (z == 0) return 0;
    const bool negative = z < 0;
    if (negative) z = -z;
    const bool invert = z > 1;
    if (invert) z = 1 / z;

    const Fix64 square = z * z, twice = square * 2, plusOne = square + 1;
    const Fix64 divisorStep = plusOne * 2;
    Fix64 dividend = twice, divisor = plusOne * 3;
    Fix64 result = 1, term = 1;
    for (int i = 0; i < 28; ++i) {
        term *= dividend / divisor;
        result += term;
        if (term == 0) break;
        dividend += twice;
        divisor += divisorStep;
    }
    result = result * z / plusOne;
    if (invert) result = PiOver2 - result;
    return negative ? -result : result;
}

Fix64 Fix64::Atan2(Fix64 y, Fix64 x) {
    if (x == 0) return Sign(y) * PiOver2;
    constexpr Fix64 C = FromRaw(1202590842);  // 0.28: atan(z) is about z / (1 + 0.28 * z * z)
    const Fix64 z = y / x;
    const Fix64 divisor = 1 + C * z * z;
    if (divisor == MaxValue) return y < 0 ? -PiOver2 : PiOver2;
    if (Abs(z) < 1) {
        const Fix64 result = z / divisor;
        if (x > 0) return result;
        return y < 0 ? result - Pi : result + Pi;
    }
    const Fix64 result = PiOver2 - z / (z * z + C);
    return y < 0 ? result - Pi : result;
}

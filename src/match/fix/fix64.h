// The number type of the simulation: a signed fixed-point number with 32 fractional bits. It makes
// a match end with exactly the same result on every machine. If a result is out of range, the
// ordinary operators return the nearest limit; the functions whose names start with Fast wrap
// around.
#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <string>

#include "engine/files/json.h"

class Fix64 {
  public:
    static const Fix64 MaxValue, MinValue;
    static const Fix64 Zero, Quarter, Half, One, Two;
    static const Fix64 Rad90, Rad180, Rad270;  // 90, 180 and 270: degrees, despite the names
    static const Fix64 DegreeToRad, Rad2Deg;
    static const Fix64 Pi, PiOver2, PiTimes2, PiInv, PiOver2Inv;

    constexpr Fix64() = default;
    // Only int is converted implicitly. Other types need an explicit conversion, because it may
    // lose digits.
    template <std::integral T>
    constexpr explicit(!std::same_as<T, int>) Fix64(T value)
        : raw_(static_cast<int64_t>(static_cast<uint64_t>(value) << FractionalPlaces)) {}
    // Truncates towards zero. If the value is out of range, the result is the nearest limit. NaN
    // becomes 0.
    template <std::floating_point T>
    constexpr explicit Fix64(T value) : raw_(Truncate(static_cast<double>(value) * 0x1p32)) {}

    static constexpr Fix64 FromRaw(int64_t raw) {
        Fix64 result;
        result.raw_ = raw;
        return result;
    }
    constexpr int64_t GetRaw() const { return raw_; }

    // Converts to an integer, rounded down.
    template <std::integral T>
    requires(!std::same_as<T, bool>) constexpr explicit operator T() const {
        return static_cast<T>(raw_ >> FractionalPlaces);
    }
    template <std::floating_point T>
    constexpr explicit operator T() const {
        return static_cast<T>(raw_) * static_cast<T>(0x1p-32);
    }
    std::string ToString() const;  // has at most two decimals

    friend constexpr bool operator==(Fix64, Fix64) = default;
    friend constexpr std::strong_ordering operator<=>(Fix64, Fix64) = default;

    friend constexpr Fix64 operator+(Fix64 x, Fix64 y) {
        const int64_t sum = FastAdd(x, y).raw_;
        if (((x.raw_ ^ sum) & (y.raw_ ^ sum)) < 0) return Limit(x.raw_ < 0);
        return FromRaw(sum);
    }
    friend constexpr Fix64 operator-(Fix64 x, Fix64 y) {
        const int64_t difference = FastSub(x, y).raw_;
        if (((x.raw_ ^ y.raw_) & (x.raw_ ^ difference)) < 0) return Limit(x.raw_ < 0);
        return FromRaw(difference);
    }
    constexpr Fix64 operator-() const { return raw_ == Lowest ? Limit(false) : FromRaw(-raw_); }

    // Rounds down.
    friend constexpr Fix64 operator*(Fix64 x, Fix64 y) {
        const Int128 product = static_cast<Int128>(x.raw_) * y.raw_;
        const auto whole = static_cast<int64_t>(product >> 64);
        if (whole != static_cast<int32_t>(whole)) return Limit(whole < 0);
        return FromRaw(static_cast<int64_t>(product >> FractionalPlaces));
    }
    template <std::floating_point T>
    friend constexpr Fix64 operator*(Fix64 x, T y) {
        return x * Fix64(y);
    }
    template <std::floating_point T>
    friend constexpr Fix64 operator*(T x, Fix64 y) {
        return y * Fix64(x);
    }
    // Rounds to the nearest value, halves away from zero.
    friend constexpr Fix64 operator/(Fix64 x, Fix64 y) {
        if (y.raw_ == 0) FailDivision();
        const bool negative = (x.raw_ ^ y.raw_) < 0;
        const UInt128 twice = (static_cast<UInt128>(Magnitude(x.raw_)) << 33) / Magnitude(y.raw_);
        const UInt128 quotient = (twice + 1) >> 1;
        if (quotient > static_cast<uint64_t>(Highest)) return Limit(negative);
        const auto result = static_cast<int64_t>(quotient);
        return FromRaw(negative ? -result : result);
    }
    // The result has the sign of x.
    friend constexpr Fix64 operator%(Fix64 x, Fix64 y) {
        if (y.raw_ == 0) FailDivision();
        return y.raw_ == -1 ? Fix64() : FromRaw(x.raw_ % y.raw_);
    }
    constexpr Fix64& operator+=(Fix64 other) { return *this = *this + other; }
    constexpr Fix64& operator-=(Fix64 other) { return *this = *this - other; }
    constexpr Fix64& operator*=(Fix64 other) { return *this = *this * other; }
    constexpr Fix64& operator/=(Fix64 other) { return *this = *this / other; }

    static constexpr Fix64 FastAdd(Fix64 x, Fix64 y) {
        return FromRaw(
            static_cast<int64_t>(static_cast<uint64_t>(x.raw_) + static_cast<uint64_t>(y.raw_)));
    }
    static constexpr Fix64 FastSub(Fix64 x, Fix64 y) {
        return FromRaw(
            static_cast<int64_t>(static_cast<uint64_t>(x.raw_) - static_cast<uint64_t>(y.raw_)));
    }
    static constexpr Fix64 FastMul(Fix64 x, Fix64 y) {
        return FromRaw(
            static_cast<int64_t>((static_cast<Int128>(x.raw_) * y.raw_) >> FractionalPlaces));
    }
    static constexpr Fix64 FastAbs(Fix64 x) {
        return FromRaw(static_cast<int64_t>(Magnitude(x.raw_)));
    }

    static constexpr int Sign(Fix64 x) { return (x.raw_ > 0) - (x.raw_ < 0); }
    static constexpr Fix64 Max(Fix64 a, Fix64 b) { return a > b ? a : b; }
    static constexpr Fix64 Min(Fix64 a, Fix64 b) { return a < b ? a : b; }
    static constexpr Fix64 Abs(Fix64 x) { return x.raw_ < 0 ? -x : x; }
    static constexpr Fix64 Floor(Fix64 x) { return FromRaw(x.raw_ & ~FractionMask); }
    static constexpr Fix64 Ceiling(Fix64 x) {
        return (x.raw_ & FractionMask) == 0 ? x : Floor(x) + Fix64(1);
    }
    static constexpr Fix64 Round(Fix64 x) {  // rounds halves to the even number
        constexpr int64_t Half = int64_t{1} << 31;
        const int64_t fraction = x.raw_ & FractionMask;
        const bool isOdd = (x.raw_ >> FractionalPlaces) & 1;
        return fraction > Half || (fraction == Half && isOdd) ? Floor(x) + Fix64(1) : Floor(x);
    }
    static constexpr Fix64 Clamp(Fix64 value, Fix64 min, Fix64 max) {
        return value < min ? min : value > max ? max : value;
    }
    static constexpr Fix64 Lerp(Fix64 min, Fix64 max, Fix64 rate) {
        return min + (max - min) * Clamp(rate, 0, 1);
    }

    // The functions below throw std::domain_error if the result is not defined, for example for the
    // square root of a negative number.
    static Fix64 Sqrt(Fix64 x);

    // Angles are in radians.
    static Fix64 Sin(Fix64 x);
    static Fix64 Cos(Fix64 x);
    static Fix64 Tan(Fix64 x);
    static Fix64 FastSin(Fix64 x);  // less accurate than Sin(): does not interpolate
    static Fix64 FastCos(Fix64 x);
    static Fix64 Acos(Fix64 x);
    static Fix64 Atan(Fix64 z);
    static Fix64 Atan2(Fix64 y, Fix64 x);  // accurate to about a quarter of a degree

    static Fix64 Pow2(Fix64 x);
    static Fix64 Log2(Fix64 x);
    static Fix64 Ln(Fix64 x);
    static Fix64 Pow(Fix64 b, Fix64 exp);

  private:
    __extension__ using Int128 = __int128;
    __extension__ using UInt128 = unsigned __int128;

    static constexpr int FractionalPlaces = 32;
    static constexpr int64_t FractionMask = (int64_t{1} << FractionalPlaces) - 1;
    static constexpr int64_t Highest = INT64_MAX, Lowest = INT64_MIN;

    // If this function were inlined, g++ 12 would multiply its result with 128 instead of 64 bits.
    [[gnu::noinline, gnu::cold]] static constexpr Fix64 Limit(bool low) {
        return FromRaw(low ? Lowest : Highest);
    }
    static constexpr uint64_t Magnitude(int64_t raw) {
        return raw < 0 ? 0 - static_cast<uint64_t>(raw) : static_cast<uint64_t>(raw);
    }
    static constexpr int64_t Truncate(double raw) {
        if (raw >= 0x1p63) return Highest;
        if (raw < -0x1p63) return Lowest;
        return raw == raw ? static_cast<int64_t>(raw) : 0;
    }
    [[noreturn]] static void FailDivision();

    int64_t raw_ = 0;
};

inline constexpr Fix64 Fix64::MaxValue = FromRaw(Highest);
inline constexpr Fix64 Fix64::MinValue = FromRaw(Lowest);
inline constexpr Fix64 Fix64::Zero = 0;
inline constexpr Fix64 Fix64::Quarter = FromRaw(int64_t{1} << 30);
inline constexpr Fix64 Fix64::Half = FromRaw(int64_t{1} << 31);
inline constexpr Fix64 Fix64::One = 1;
inline constexpr Fix64 Fix64::Two = 2;
inline constexpr Fix64 Fix64::Rad90 = 90;
inline constexpr Fix64 Fix64::Rad180 = 180;
inline constexpr Fix64 Fix64::Rad270 = 270;
inline constexpr Fix64 Fix64::DegreeToRad = FromRaw(74961321);
inline constexpr Fix64 Fix64::Rad2Deg = Fix64(57.29578f);
inline constexpr Fix64 Fix64::Pi = FromRaw(13493037704);
inline constexpr Fix64 Fix64::PiOver2 = FromRaw(6746518852);
inline constexpr Fix64 Fix64::PiTimes2 = FromRaw(26986075409);
inline constexpr Fix64 Fix64::PiInv = FromRaw(1367130551);
inline constexpr Fix64 Fix64::PiOver2Inv = FromRaw(2734261102);

bool ReadJson(engine::RecordReader& reader, const engine::Json& json, Fix64& value);
void WriteJson(engine::Json& json, const Fix64& value);

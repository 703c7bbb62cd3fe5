// Values in an array of bytes, at a position that each call moves on. Numbers are little-endian;
// text and bytes have their length in front, in 16 bits. What passes the array's end throws
// std::out_of_range.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

struct Pindle {
    using Bytes = std::span<char>;
    using ConstBytes = std::span<const char>;

    static void WriteByte(std::uint8_t v, Bytes b, int& offset);
    static void WriteUint16(std::uint16_t v, Bytes b, int& offset);
    static void WriteUint32(std::uint32_t v, Bytes b, int& offset);
    static void WriteUint64(std::uint64_t v, Bytes b, int& offset);
    static void WriteFloat32(float v, Bytes b, int& offset);
    static void WriteFloat64(double v, Bytes b, int& offset);
    static void WriteBytes(std::string_view data, Bytes b, int& offset);  // 65535 at most
    static void WriteString(std::string_view str, Bytes b, int& offset);

    static std::uint8_t ReadByte(ConstBytes b, int& offset);
    static std::uint16_t ReadUint16(ConstBytes b, int& offset);
    static std::uint32_t ReadUint32(ConstBytes b, int& offset);
    static std::uint64_t ReadUint64(ConstBytes b, int& offset);
    static float ReadFloat32(ConstBytes b, int& offset);
    static double ReadFloat64(ConstBytes b, int& offset);
    static std::string ReadBytes(ConstBytes b, int& offset);
    static std::string ReadString(ConstBytes b, int& offset);

    static std::uint32_t FloatToInt32Bits(float f);
    static float Int32BitsToFloat(std::uint32_t i);
    static int StringSize(std::string_view str);  // what WriteString takes

    // Groups of 7 bits, low ones first, each but the last marked in its top bit.
    static void Write7BitEncodedUInt(Bytes buffer, int& offset, std::uint64_t value);
    static std::uint64_t Read7BitEncodedUInt(ConstBytes buffer, int& offset);
    static int Count7BitEncodedUInt(std::uint64_t value);
    static void Write7BitEncodedInt(Bytes buffer, int& offset, std::int64_t value);
    static std::int64_t Read7BitEncodedInt(ConstBytes buffer, int& offset);
    static int Count7BitEncodedInt(std::int64_t value);

    // Moves the sign into the lowest bit, with the magnitude above it, and back.
    static std::uint64_t RotateSignToLsb(std::int64_t value);
    static std::int64_t RotateSignToMsb(std::uint64_t uvalue);
};

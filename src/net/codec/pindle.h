// Reads and writes numbers and strings in an array of bytes. Each function moves `offset` forward.
// Numbers are little-endian. Strings begin with their length in two bytes. Reading or writing past
// the end throws std::out_of_range.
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
    static void WriteBytes(std::string_view data, Bytes b, int& offset);  // 65535 bytes at most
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
    static int StringSize(std::string_view str);  // the number of bytes that WriteString() writes

    // Write and read integers with a variable length, so that small ones need fewer bytes. Each
    // byte contains 7 bits of the integer, the lowest first. The top bit is set in all bytes except
    // the last one. The Count functions return the number of bytes.
    static void Write7BitEncodedUInt(Bytes buffer, int& offset, std::uint64_t value);
    static std::uint64_t Read7BitEncodedUInt(ConstBytes buffer, int& offset);
    static int Count7BitEncodedUInt(std::uint64_t value);
    static void Write7BitEncodedInt(Bytes buffer, int& offset, std::int64_t value);
    static std::int64_t Read7BitEncodedInt(ConstBytes buffer, int& offset);
    static int Count7BitEncodedInt(std::int64_t value);

    // Move the sign of an integer to its lowest bit, and back, so that small negative integers also
    // need few bytes.
    static std::uint64_t RotateSignToLsb(std::int64_t value);
    static std::int64_t RotateSignToMsb(std::uint64_t uvalue);
};

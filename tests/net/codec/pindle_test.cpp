/*
 * Checks the byte format of numbers, strings and integers of variable length by comparing the
 * written bytes as hexadecimal text and reading them back. The functions share one convention:
 * they take a buffer and an offset, which they move past the bytes they handled.
 */
#include "net/codec/pindle.h"

#include <gtest/gtest.h>

#include <array>
#include <limits>

#include "net/support/memory_stream.h"

namespace {

// Runs a write function on a buffer larger than the longest encoding here, 10 bytes, and returns
// the bytes up to the offset it left.
std::string Written(auto write, auto value) {
    std::array<char, 20> buffer;
    int offset = 0;
    write(buffer, offset, value);
    return Digits({buffer.data(), static_cast<std::size_t>(offset)});
}

TEST(Pindle, NumbersAreLittleEndian) {
    std::string bytes(1 + 2 + 4 + 8 + 4 + 8, '\0');
    int offset = 0;
    Pindle::WriteByte(0xFE, bytes, offset);
    Pindle::WriteUint16(0x1234, bytes, offset);
    Pindle::WriteUint32(0x12345678, bytes, offset);
    Pindle::WriteUint64(0x0102030405060708, bytes, offset);
    Pindle::WriteFloat32(1, bytes, offset);
    Pindle::WriteFloat64(1, bytes, offset);
    EXPECT_EQ(Digits(bytes),
              "FE 34 12 78 56 34 12 08 07 06 05 04 03 02 01 00 00 80 3F 00 00 00 00 00 00 F0 3F");
    // The offset stands at 27, the end of the buffer, so not even one byte fits.
    EXPECT_THROW(Pindle::WriteByte(1, bytes, offset), std::out_of_range);

    offset = 0;
    EXPECT_EQ(Pindle::ReadByte(bytes, offset), 0xFE);
    EXPECT_EQ(Pindle::ReadUint16(bytes, offset), 0x1234);
    EXPECT_EQ(Pindle::ReadUint32(bytes, offset), 0x12345678u);
    EXPECT_EQ(Pindle::ReadUint64(bytes, offset), 0x0102030405060708u);
    EXPECT_EQ(Pindle::ReadFloat32(bytes, offset), 1);
    EXPECT_EQ(Pindle::ReadFloat64(bytes, offset), 1);
    EXPECT_THROW(Pindle::ReadByte(bytes, offset), std::out_of_range);
}

TEST(Pindle, WritesTheLengthBeforeAString) {
    // StringSize includes the two bytes for the length: 2 for the empty string and 2 + 6 for two
    // characters of three UTF-8 bytes each.
    std::string bytes(Pindle::StringSize("") + Pindle::StringSize("羽毛"), '\0');
    int offset = 0;
    Pindle::WriteString("", bytes, offset);
    Pindle::WriteString("羽毛", bytes, offset);
    EXPECT_EQ(Digits(bytes), "00 00 06 00 E7 BE BD E6 AF 9B");
    offset = 2;
    EXPECT_EQ(Pindle::ReadString(bytes, offset), "羽毛");
    offset = 0;
    EXPECT_THROW(Pindle::ReadString(Bytes("05 00 61"), offset), std::out_of_range);
}

TEST(Pindle, EncodesIntegersInGroupsOf7Bits) {
    // The lowest group comes first, and the top bit of a byte says that another follows: 300 is 2
    // * 128 + 44, so 44 + 128 = AC and then 02.
    const std::pair<std::uint64_t, const char*> unsigneds[] = {
        {0, "00"},
        {127, "7F"},
        {128, "80 01"},
        {300, "AC 02"},
        {16383, "FF 7F"},
        {16384, "80 80 01"},
        {~0ull, "FF FF FF FF FF FF FF FF FF 01"}};
    for (const auto& [value, bytes] : unsigneds) {
        EXPECT_EQ(Written(Pindle::Write7BitEncodedUInt, value), bytes);
        // Each byte is two digits, with a space before the next: "AC 02" has 5 characters, and (5
        // + 1) / 3 = 2 bytes.
        EXPECT_EQ(Pindle::Count7BitEncodedUInt(value), (std::strlen(bytes) + 1) / 3);
        int offset = 0;
        EXPECT_EQ(Pindle::Read7BitEncodedUInt(Bytes(bytes), offset), value);
    }
    // The sign is the lowest bit and the magnitude stands above it: -300 becomes 2 * 300 + 1 =
    // 601, D9 04. The magnitude of the smallest value does not fit, so it gets the code that would
    // be a negative zero, 01.
    const std::pair<std::int64_t, const char*> signeds[] = {
        {-1, "03"},
        {64, "80 01"},
        {-64, "81 01"},
        {-300, "D9 04"},
        {std::numeric_limits<std::int64_t>::min(), "01"},
        {std::numeric_limits<std::int64_t>::max(), "FE FF FF FF FF FF FF FF FF 01"}};
    for (const auto& [value, bytes] : signeds) {
        EXPECT_EQ(Written(Pindle::Write7BitEncodedInt, value), bytes);
        EXPECT_EQ(Pindle::Count7BitEncodedInt(value), (std::strlen(bytes) + 1) / 3);
        int offset = 0;
        EXPECT_EQ(Pindle::Read7BitEncodedInt(Bytes(bytes), offset), value);
    }
    int offset = 0;
    // A 64-bit value needs at most 10 bytes, so a number that still goes on after them is refused.
    EXPECT_THROW(Pindle::Read7BitEncodedUInt(std::string(11, '\xFF'), offset), std::runtime_error);
}

}  // namespace

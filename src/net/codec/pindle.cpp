/*
 * Turns numbers and strings into bytes and back, one value after the other at the caller's offset.
 * Take() alone checks the bounds and moves the offset. Write() and Read() split and join integers
 * on top of it, and floating-point numbers pass through them as integers with the same bits. Data
 * must be read with the same types in the same order as it was written. A call with several parts,
 * such as WriteBytes(), may already have moved the offset when it throws.
 */
#include "net/codec/pindle.h"

#include <algorithm>
#include <bit>
#include <stdexcept>

namespace {

template <class Byte>
std::span<Byte> Take(std::span<Byte> b, int& offset, std::size_t count) {
    // Compares the count with the space that is left, because offset + count could overflow. If
    // this throws, the offset has not moved.
    if (offset < 0 || static_cast<std::size_t>(offset) > b.size() || count > b.size() - offset)
        throw std::out_of_range("Pindle: reading or writing past the end");
    const auto taken = b.subspan(offset, count);
    offset += static_cast<int>(count);
    return taken;
}

template <class Number>
void Write(Number v, Pindle::Bytes b, int& offset) {
    for (char& byte : Take(b, offset, sizeof v)) {
        // The cast keeps the lowest 8 bits, so 0x1234 becomes 0x34, 0x12, whatever the byte order
        // of the processor.
        byte = static_cast<char>(v);
        v = static_cast<Number>(static_cast<std::uint64_t>(v) >> 8);
    }
}

template <class Number>
Number Read(Pindle::ConstBytes b, int& offset) {
    std::uint64_t value = 0;
    int shift = 0;
    for (const char byte : Take(b, offset, sizeof(Number))) {
        // A char may be signed. Without the cast to an unsigned byte, the sign of 0x80 would fill
        // all higher bits of the value.
        value |= std::uint64_t{static_cast<std::uint8_t>(byte)} << shift;
        shift += 8;
    }
    return static_cast<Number>(value);
}

}  // namespace

void Pindle::WriteByte(std::uint8_t v, Bytes b, int& offset) {
    Write(v, b, offset);
}
void Pindle::WriteUint16(std::uint16_t v, Bytes b, int& offset) {
    Write(v, b, offset);
}
void Pindle::WriteUint32(std::uint32_t v, Bytes b, int& offset) {
    Write(v, b, offset);
}
void Pindle::WriteUint64(std::uint64_t v, Bytes b, int& offset) {
    Write(v, b, offset);
}
void Pindle::WriteFloat32(float v, Bytes b, int& offset) {
    Write(FloatToInt32Bits(v), b, offset);
}
void Pindle::WriteFloat64(double v, Bytes b, int& offset) {
    Write(std::bit_cast<std::uint64_t>(v), b, offset);
}
void Pindle::WriteBytes(std::string_view data, Bytes b, int& offset) {
    Write(static_cast<std::uint16_t>(data.size()), b, offset);
    std::ranges::copy(data, Take(b, offset, data.size()).begin());
}
void Pindle::WriteString(std::string_view str, Bytes b, int& offset) {
    WriteBytes(str, b, offset);
}

std::uint8_t Pindle::ReadByte(ConstBytes b, int& offset) {
    return Read<std::uint8_t>(b, offset);
}
std::uint16_t Pindle::ReadUint16(ConstBytes b, int& offset) {
    return Read<std::uint16_t>(b, offset);
}
std::uint32_t Pindle::ReadUint32(ConstBytes b, int& offset) {
    return Read<std::uint32_t>(b, offset);
}
std::uint64_t Pindle::ReadUint64(ConstBytes b, int& offset) {
    return Read<std::uint64_t>(b, offset);
}
float Pindle::ReadFloat32(ConstBytes b, int& offset) {
    return Int32BitsToFloat(ReadUint32(b, offset));
}
double Pindle::ReadFloat64(ConstBytes b, int& offset) {
    return std::bit_cast<double>(ReadUint64(b, offset));
}
std::string Pindle::ReadBytes(ConstBytes b, int& offset) {
    // ReadUint16() moves the offset past the length before the body of Take() runs, and Take()
    // sees this through its reference.
    const auto bytes = Take(b, offset, ReadUint16(b, offset));
    return {bytes.begin(), bytes.end()};
}
std::string Pindle::ReadString(ConstBytes b, int& offset) {
    return ReadBytes(b, offset);
}

std::uint32_t Pindle::FloatToInt32Bits(float f) {
    return std::bit_cast<std::uint32_t>(f);
}
float Pindle::Int32BitsToFloat(std::uint32_t i) {
    return std::bit_cast<float>(i);
}
int Pindle::StringSize(std::string_view str) {
    return static_cast<int>(str.size()) + 2;
}

void Pindle::Write7BitEncodedUInt(Bytes buffer, int& offset, std::uint64_t value) {
    // 300 becomes 0xAC, 0x02: first its lowest 7 bits (44) plus 128, then 300 >> 7 = 2.
    for (; value >= 128; value >>= 7)
        WriteByte(static_cast<std::uint8_t>(value | 128), buffer, offset);
    WriteByte(static_cast<std::uint8_t>(value), buffer, offset);
}

std::uint64_t Pindle::Read7BitEncodedUInt(ConstBytes buffer, int& offset) {
    std::uint64_t value = 0;
    // Ten bytes hold 70 bits, enough for 64. The tenth is shifted by 63, so only its lowest bit
    // counts.
    for (int shift = 0; shift < 70; shift += 7) {
        const std::uint64_t byte = ReadByte(buffer, offset);
        value |= (byte & 127) << shift;
        if (byte < 128) return value;
    }
    throw std::runtime_error("Too many bytes in what should have been a 7-bit encoded integer.");
}

int Pindle::Count7BitEncodedUInt(std::uint64_t value) {
    // Rounds the number of bits up to whole groups of 7: 127 gives (7 + 6) / 7 = 1, and 128 gives
    // (8 + 6) / 7 = 2. The `| 1` makes 0 take one byte.
    return static_cast<int>(std::bit_width(value | 1) + 6) / 7;
}

void Pindle::Write7BitEncodedInt(Bytes buffer, int& offset, std::int64_t value) {
    Write7BitEncodedUInt(buffer, offset, RotateSignToLsb(value));
}
std::int64_t Pindle::Read7BitEncodedInt(ConstBytes buffer, int& offset) {
    return RotateSignToMsb(Read7BitEncodedUInt(buffer, offset));
}
int Pindle::Count7BitEncodedInt(std::int64_t value) {
    return Count7BitEncodedUInt(RotateSignToLsb(value));
}

std::uint64_t Pindle::RotateSignToLsb(std::int64_t value) {
    const auto bits = static_cast<std::uint64_t>(value);
    // 3 becomes 6, and -3 becomes 7. Unsigned arithmetic wraps around, so -2^63 is no overflow:
    // doubled, it is 0, and the result is 1.
    return value < 0 ? 1 - 2 * bits : 2 * bits;
}

// Reverses RotateSignToLsb(). The encoded number 1 would mean -0, which does not exist, so it
// stands for the smallest integer, -2^63.
std::int64_t Pindle::RotateSignToMsb(std::uint64_t uvalue) {
    const std::uint64_t magnitude = uvalue >> 1;
    if (uvalue % 2 == 0) return static_cast<std::int64_t>(magnitude);
    // For 7, the magnitude is 3 and the result -3, whose top bit is set anyway. The OR changes
    // only magnitude 0.
    return static_cast<std::int64_t>((0 - magnitude) | std::uint64_t{1} << 63);
}

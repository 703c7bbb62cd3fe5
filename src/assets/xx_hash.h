// Computes the hashes xxHash64 and xxHash32 of strings and streams.
#pragma once

#include <cstdint>
#include <iosfwd>
#include <string_view>

class XXHash {
  public:
    static std::uint64_t Hash64(std::string_view block, std::uint64_t seed = 0);
    static std::uint64_t Hash64(std::istream& stream, std::uint64_t seed = 0);
    static std::uint32_t Hash32(std::string_view block, std::uint32_t seed = 0);
    static std::uint32_t Hash32(std::istream& stream, std::uint32_t seed = 0);
};

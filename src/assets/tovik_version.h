// Versions such as "1.2.3.4". They are stored as one integer, so that a later version is greater.
#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

class VersionHelper {
  public:
    static constexpr int MajorMax = 4096, MinorMax = 4096, PatchMax = 4096;
    static constexpr int BuildNumMax = 134217728;
    static constexpr int PatchBit = 27, MinorBit = PatchBit + 12, MajorBit = MinorBit + 12;

    // Converts "1.2.3.4" to an integer. Throws if the text is not a version. If a number is too
    // large, logs this and uses the maximum.
    static std::int64_t StringToLong(std::string_view text);
    static std::string LongToString(std::int64_t number);
};

class TovikVersion {
  public:
    explicit TovikVersion(std::int64_t number)
        : VersionNum(number), VersionStr(VersionHelper::LongToString(number)) {}
    explicit TovikVersion(std::string_view text)
        : VersionNum(text.empty() ? 0 : VersionHelper::StringToLong(text)),
          VersionStr(text.empty() ? "0.0.0.0" : text) {}

    const std::int64_t VersionNum;
    const std::string VersionStr;  // the text that was passed to the constructor

    int GetHashCode() const { return static_cast<int>(VersionNum ^ VersionNum >> 32); }
    friend bool operator==(const TovikVersion& a, const TovikVersion& b) {
        return a.VersionNum == b.VersionNum;
    }
    friend auto operator<=>(const TovikVersion& a, const TovikVersion& b) {
        return a.VersionNum <=> b.VersionNum;
    }
};

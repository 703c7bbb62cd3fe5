/*
 * Packs a version of four numbers into one 64-bit integer and unpacks it again. Both directions
 * use the table Parts: the build number takes bits 0 to 26, patch starts at 27, minor at 39 and
 * major at 51. The sign bit stays 0, so comparing the integers compares the versions from major to
 * build number.
 */
#include "assets/tovik_version.h"

#include <stdexcept>

#include "engine/tasks/log.h"
#include "engine/text/numbers.h"

namespace {

// max is exclusive and must be a power of two, because max - 1 is also the bit mask.
struct Part {
    int max, bit;
};
constexpr Part Parts[] = {{VersionHelper::MajorMax, VersionHelper::MajorBit},
                          {VersionHelper::MinorMax, VersionHelper::MinorBit},
                          {VersionHelper::PatchMax, VersionHelper::PatchBit},
                          {VersionHelper::BuildNumMax, 0}};

// Accepts white space around the number and a plus sign before it.
bool ParseNumber(std::string_view text, int& number) {
    constexpr std::string_view Blanks = " \t\r\n\v\f";
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    // For text of nothing but blanks, npos + 1 wraps to 0 and the text becomes empty.
    text = text.substr(0, text.find_last_not_of(Blanks) + 1);
    // "+5" becomes "5", but "+-5" keeps its plus sign and so is not turned into -5.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    return engine::ReadNumber(text, number);
}

}  // namespace

std::int64_t VersionHelper::StringToLong(std::string_view text) {
    if (std::count(text.begin(), text.end(), '.') != 3)
        throw std::invalid_argument(fmt::format("version: {} 不符合规范 num.num.num.num", text));
    std::int64_t packed = 0;
    std::string_view rest = text;
    for (int i = 0; i < 4; ++i) {
        const std::string_view digits = rest.substr(0, rest.find('.'));
        // Skips the number and its dot. The last number has no dot, so the length is limited to
        // what is left.
        rest.remove_prefix(std::min(digits.size() + 1, rest.size()));
        int number = 0;
        if (!ParseNumber(digits, number))
            throw std::invalid_argument(
                fmt::format("version: {} 解析异常, \"{}\" is no number", text, digits));
        const int largest = Parts[i].max - 1;
        if (number > largest)
            engine::Log::Error("Assets", "version[{}]: {} 超过最大值 {}", i, number, largest);
        // Widened before the shift, because 51 bits exceed an int. A major of 5000 is stored as
        // 4095, and negative numbers become 0.
        packed |= std::int64_t(std::clamp(number, 0, largest)) << Parts[i].bit;
    }
    return packed;
}

std::string VersionHelper::LongToString(std::int64_t number) {
    const auto part = [number](int i) { return number >> Parts[i].bit & (Parts[i].max - 1); };
    return fmt::format("{}.{}.{}.{}", part(0), part(1), part(2), part(3));
}

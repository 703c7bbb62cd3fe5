// Converts the text of table cells to numbers and lists, such as 1.5 and [1,2,3]. The decimal point
// is a dot in every locale.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Configs {

// Reads a number, which may have white space around it. Returns false if the text is not a number
// or the number is out of range. Supports int, std::int64_t, std::uint64_t, std::uint16_t, float
// and double.
template <class Number>
bool ParseNumber(std::string_view text, Number& number);

// Reads lists. Invalid elements are skipped, so these functions never fail.
struct Util {
    // Ignores all characters except digits, "-" and ",": "1.5" becomes 15, and "5-" becomes -5.
    // Numbers that are too large wrap around.
    static std::vector<int> ParseIntList(std::string_view text);
    static std::vector<float> ParseFloatList(std::string_view text);
    static std::vector<double> ParseDoubleList(std::string_view text);
    // Returns an empty list only for an empty cell. "[]" becomes a list with one empty string.
    static std::vector<std::string> ParseStringList(std::string_view text);
};

}  // namespace Configs

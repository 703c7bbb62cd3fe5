// What stands in the cells of a table: numbers, always with "." and never in the device's own
// format, and lists such as [1,2,3].
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Configs {

// The whole text must be the number, but for white space around it. False when it is none or does
// not fit. For the number types of the cells, and double.
template <class Number>
bool ParseNumber(std::string_view text, Number& number);

// None of these fails: what cannot be read is skipped.
struct Util {
    // "1.5" reads 15 and "5-" reads -5: only digits, "-" and "," count. Overlong numbers wrap.
    static std::vector<int> ParseIntList(std::string_view text);
    static std::vector<float> ParseFloatList(std::string_view text);
    static std::vector<double> ParseDoubleList(std::string_view text);
    // Also "[]" is a list of one text, the empty one; only an empty cell has none.
    static std::vector<std::string> ParseStringList(std::string_view text);
};

}  // namespace Configs

// Reads the cells of tables: numbers, which use "." in every locale, and lists such as [1,2,3].
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Configs {

// Reads a number. The text may contain only the number and white space around it. Returns false if
// it is not a number or does not fit into the type. Works for the number types of cells and for
// double.
template <class Number>
bool ParseNumber(std::string_view text, Number& number);

// These functions never fail. They skip what they cannot read.
struct Util {
    // Reads only digits, "-" and ",". So "1.5" becomes 15, and "5-" becomes -5. Numbers that are
    // too large wrap around.
    static std::vector<int> ParseIntList(std::string_view text);
    static std::vector<float> ParseFloatList(std::string_view text);
    static std::vector<double> ParseDoubleList(std::string_view text);
    // "[]" gives a list with one empty string. Only an empty cell gives an empty list.
    static std::vector<std::string> ParseStringList(std::string_view text);
};

}  // namespace Configs

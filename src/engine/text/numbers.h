// Reads a number from a string that contains nothing else:
//
//   int level = 0;
//   if (!ReadNumber("12", level)) ...
#pragma once

#include <charconv>
#include <string_view>
#include <type_traits>

namespace engine {

// Returns false if the text is empty, contains anything but the number, or the number does not fit
// into its type. `base` only affects integers.
template <class Number>
bool ReadNumber(std::string_view text, Number& number, int base = 10) {
    const char* const end = text.data() + text.size();
    std::from_chars_result read{};
    if constexpr (std::is_floating_point_v<Number>)
        read = std::from_chars(text.data(), end, number);
    else
        read = std::from_chars(text.data(), end, number, base);
    return read.ec == std::errc() && read.ptr == end;
}

}  // namespace engine

// Reads the characters of UTF-8 strings.
#pragma once

#include <string_view>

namespace engine {

// Removes the first character of a non-empty string and returns it. Invalid bytes give U+FFFD.
char32_t TakeLetter(std::string_view& utf8);

// Returns whether this is white space in any script, including wide and non-breaking spaces.
bool IsSpace(char32_t letter);

}  // namespace engine

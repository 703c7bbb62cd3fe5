// Reads the characters of UTF-8 strings.
#pragma once

#include <string_view>

namespace engine {

// Removes the first character of a non-empty string and returns it. Invalid bytes give U+FFFD.
char32_t TakeCharacter(std::string_view& utf8);

// Returns the line of the first bytes that are not UTF-8, from 1. 0: the text is UTF-8.
int FindLineOutsideUtf8(std::string_view text);

// Returns whether this is white space in any script, including wide and non-breaking spaces.
bool IsSpace(char32_t character);

}  // namespace engine

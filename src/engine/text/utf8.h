// Reads the characters of UTF-8 strings.
#pragma once

#include <string>
#include <string_view>

namespace engine {

// Removes the first character of a non-empty string and returns it. Invalid bytes give U+FFFD.
char32_t TakeCharacter(std::string_view& utf8);

// Returns the number of the first line that is not valid UTF-8, counted from 1. Returns 0 if all
// lines are valid.
int FindLineWithInvalidUtf8(std::string_view text);

// Replaces letters that are followed by separate accents, and the parts of Korean syllables, with
// single characters where they exist (NFC). The fonts only contain those. Some keyboards and files
// produce the separate parts. Returns invalid UTF-8 unchanged.
std::string ComposeCharacters(std::string_view utf8);

// Returns whether the character is white space, including wide and non-breaking spaces.
bool IsSpace(char32_t character);

}  // namespace engine

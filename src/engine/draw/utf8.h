// Letters out of texts.
#pragma once

#include <string_view>

namespace engine {

// Takes the first letter off a text that is not empty. What is no letter comes as U+FFFD.
char32_t TakeLetter(std::string_view& utf8);

// Of any script: a Chinese one is as wide as a letter, and some keep a line together.
bool IsSpace(char32_t letter);

}  // namespace engine

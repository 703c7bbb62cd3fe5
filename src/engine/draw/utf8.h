// Letters out of texts.
#pragma once

#include <string_view>

namespace engine {

// Takes the first letter off a text that is not empty. What is no letter comes as U+FFFD.
char32_t TakeLetter(std::string_view& utf8);

}  // namespace engine

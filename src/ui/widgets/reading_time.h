// How long a text has to stay on the screen.
#pragma once

#include <string_view>

// Returns the number of seconds in which a player notices and reads a Chinese text.
inline double ReadingTime(std::string_view text) {
    constexpr double ReactionTime = 0.3, PerCharacter = 0.1;
    constexpr std::size_t BytesPerCharacter = 3;  // length of a Chinese character in UTF-8
    return ReactionTime + PerCharacter * static_cast<double>(text.size() / BytesPerCharacter);
}

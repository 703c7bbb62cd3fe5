/*
 * Changes only A to Z, whatever the locale, so other UTF-8 characters stay intact.
 */
#pragma once

#include <string>
#include <string_view>

inline std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& character : lower)
        if (character >= 'A' && character <= 'Z') character += 'a' - 'A';
    return lower;
}

// Splits a long rich text into lines. Each line is complete: tags that are open at its end are
// closed there and opened again in the next line.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Returns the width of a character. `isBold` is true inside <b>.
using CharacterAdvance = std::function<float(char32_t character, bool isBold)>;

// Returns the lines of a text that is wrapped at this width. With width 0, only the line breaks in
// the text end a line.
std::vector<std::string> SplitIntoLines(std::string_view text, float width,
                                        const CharacterAdvance& advance);

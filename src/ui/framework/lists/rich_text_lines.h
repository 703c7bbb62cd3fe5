// Cuts a long text into the lines in which it is shown. Each can stand alone: tags that are open at
// its end are closed there, and opened again on the next one.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// How wide a letter is, also within <b>.
using LetterAdvance = std::function<float(char32_t letter, bool isBold)>;

// With a width of 0 only its own line breaks count.
std::vector<std::string> CutIntoLines(std::string_view text, float width,
                                      const LetterAdvance& advance);

// Shortens large numbers for the UI.
#pragma once

#include <cstdint>
#include <string>
#include <utility>

struct UnitHelper {
    static std::string FormatNum(std::int64_t number);  // returns "999", "1千" or "12.34千"
    // Returns both numbers in this form. If they would look the same although the player has less
    // than needed, returns them in full.
    static std::pair<std::string, std::string> FormatCost(std::int64_t owned, std::int64_t needed);
    // Returns "9999999", "1000万" or "1.2亿". Use it for the number of items that the player has:
    // it rounds down, so the player has at least as many as shown.
    static std::string ShortCount(std::int64_t count);
};

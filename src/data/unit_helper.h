// Shortens large numbers for the UI.
#pragma once

#include <cstdint>
#include <string>
#include <utility>

struct UnitHelper {
    // Returns "999", "1千" or "12.34千". Rounds down, so the player has at least as many as shown.
    static std::string FormatNum(std::int64_t number);
    // Returns both numbers in this form. If the price would look lower than it is, returns them in
    // full.
    static std::pair<std::string, std::string> FormatCost(std::int64_t owned, std::int64_t needed);
    // Returns "9999999", "1000万" or "1.2亿". Use it for the number of items that the player has:
    // it rounds down, too.
    static std::string ShortCount(std::int64_t count);
};

// Shortens large numbers for the UI.
#pragma once

#include <cstdint>
#include <string>

struct UnitHelper {
    static std::string FormatNum(std::int64_t number);  // returns "999", "1千" or "12.34千"
};

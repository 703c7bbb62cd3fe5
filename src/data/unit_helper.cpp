#include "data/unit_helper.h"

#include <fmt/format.h>

std::string UnitHelper::FormatNum(std::int64_t number) {
    constexpr int Thousand = 1000;
    if (number < Thousand) return std::to_string(number);
    // At most two decimals, without trailing zeros.
    std::string text = fmt::format("{:.2f}", static_cast<double>(number) / Thousand);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text + "千";
}

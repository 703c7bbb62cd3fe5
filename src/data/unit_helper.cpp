/*
 * Shortens numbers by integer arithmetic: FormatNum rounds to the nearest hundredth of a thousand,
 * ShortCount always rounds down.
 */
#include "data/unit_helper.h"

#include <fmt/format.h>

std::string UnitHelper::FormatNum(std::int64_t number) {
    constexpr int Thousand = 1000;
    if (number < Thousand) return std::to_string(number);
    // At most two decimals, without trailing zeros. Rounds the exact number: as a double, 1.005 is
    // a little smaller and would become 1.
    const std::int64_t hundredths = (number + 5) / 10;
    std::string text = fmt::format("{}.{:02}", hundredths / 100, hundredths % 100);
    // 1000 gives "1.00", then "1." and, without the point, "1"; 12,345 gives "12.35".
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text + "千";
}

std::pair<std::string, std::string> UnitHelper::FormatCost(std::int64_t owned,
                                                           std::int64_t needed) {
    std::pair texts(FormatNum(owned), FormatNum(needed));
    // 12,341 owned and 12,344 needed would both read 12.34千, so the full numbers are returned.
    if (owned < needed && texts.first == texts.second)
        texts = {std::to_string(owned), std::to_string(needed)};
    return texts;
}

std::string UnitHelper::ShortCount(std::int64_t count) {
    constexpr std::int64_t TenThousand = 10'000, TenMillion = 10'000'000;
    if (count < TenMillion) return std::to_string(count);
    if (count < 10 * TenMillion) return fmt::format("{}万", count / TenThousand);
    // The integer division cuts to tenths first: 129,999,999 gives 12 and then 1.2.
    return fmt::format("{}亿", static_cast<double>(count / TenMillion) / 10);
}

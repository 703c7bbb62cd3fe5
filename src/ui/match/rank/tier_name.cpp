/*
 * Cuts a name into two views of the caller's characters without copying them, so that text must
 * outlive the result.
 */
#include "ui/match/rank/tier_name.h"

#include "engine/text/utf8.h"

std::pair<std::string_view, std::string_view> SplitTierName(std::string_view name) {
    // Leading digits are skipped, so "3黄金2" gives "黄金" and "2".
    const std::size_t begin = name.find_first_not_of("0123456789");
    if (begin == name.npos) return {name, {}};
    const std::string_view rest = name.substr(begin);
    const std::size_t digit = rest.find_first_of("0123456789");
    if (digit != rest.npos) return {rest.substr(0, digit), rest.substr(digit, 1)};
    std::size_t last = rest.find_last_not_of(" ");
    // Goes back to the first byte of the last UTF-8 character.
    while (last != rest.npos && last > 0 && (rest[last] & 0xC0) == 0x80) --last;
    // A single character can't be split, so the whole name comes back, leading digits included.
    if (last == rest.npos || last == 0) return {name, {}};
    return {rest.substr(0, last), rest.substr(last, rest.find_last_not_of(" ") + 1 - last)};
}

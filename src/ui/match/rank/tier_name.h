// Splits the name of a tier such as "黄金2", because its two parts are shown separately.
#pragma once

#include <string_view>
#include <utility>

// Returns the characters before the first digit, and this digit. If there is no digit, the second
// part is the last character. It is empty if the name can't be split.
std::pair<std::string_view, std::string_view> SplitTierName(std::string_view name);

// "黄金2" is shown as a name and its step.
#pragma once

#include <string_view>
#include <utility>

// The first words without a digit, and what follows them; of a name that has no digit, its last
// letter. The second part is empty when there is nothing to split.
std::pair<std::string_view, std::string_view> SplitTierName(std::string_view name);

// Checks the names that players choose for themselves. The client and the built-in server use the
// same rules.
#pragma once

#include <string_view>

namespace Configs {

enum class NameFault { None, Empty, Length, InvalidCharacters };

// Returns what is wrong with a name. Names must have 2 to 7 characters, all of them visible in the
// game's font. Characters above U+FFFF, such as rare Chinese ones, count as two.
NameFault FindNameFault(std::string_view name);

}  // namespace Configs

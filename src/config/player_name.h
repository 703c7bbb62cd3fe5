// Checks the names that players choose. The client shows the fault, and the server refuses the
// name.
#pragma once

#include <string_view>

namespace Configs {

enum class NameFault { None, Empty, Length, InvalidCharacters };

// Returns what is wrong with a name. Names have 2 to 7 characters; those above U+FFFF count as two.
NameFault FindNameFault(std::string_view name);

}  // namespace Configs

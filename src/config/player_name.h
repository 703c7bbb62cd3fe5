// How a player may be called: the client says what is wrong, and the server takes no other name.
#pragma once

#include <string_view>

namespace Configs {

enum class NameFault { None, Empty, Length, Letters };

// Its length counts as phones count it: what lies beyond the first 65,536 letters is two.
NameFault FindNameFault(std::string_view name);

}  // namespace Configs

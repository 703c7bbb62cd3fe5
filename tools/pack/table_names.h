// What the tables name outside of themselves: pictures, sounds, places and models.
#pragma once

#include <string_view>
#include <vector>

#include "pack/content.h"

namespace pack {

// None for a text that is no table. The key is the file's address.
std::vector<Reference> NamesInTable(std::string_view key, std::string_view text);

}  // namespace pack

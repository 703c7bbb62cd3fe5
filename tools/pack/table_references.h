// Finds the assets that the config tables use: images, sounds, scenes and models.
#pragma once

#include <string_view>
#include <vector>

#include "pack/content.h"

namespace pack {

// Returns the assets that a table uses. Empty if the file with this key is not a table.
std::vector<Reference> FindTableReferences(std::string_view key, std::string_view text);

}  // namespace pack

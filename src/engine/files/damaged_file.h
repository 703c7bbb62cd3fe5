// Keeps damaged files of the player, so that they can be examined or repaired later.
#pragma once

#include <string>

namespace engine {

// Renames the file and returns its new path. This ends in ".broken", or in ".broken2" and so on if
// there are earlier ones.
std::string KeepDamagedFile(const std::string& path);

}  // namespace engine

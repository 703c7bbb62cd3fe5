/*
 * Counts up from 2 until a name is free, so earlier files stay; the path is returned even if
 * renaming fails.
 */
#include "engine/files/damaged_file.h"

#include <filesystem>

namespace engine {

std::string KeepDamagedFile(const std::string& path) {
    std::string kept = path + ".broken";
    std::error_code ignored;
    for (int number = 2; std::filesystem::exists(kept, ignored); ++number)
        kept = fmt::format("{}.broken{}", path, number);
    std::filesystem::rename(path, kept, ignored);
    return kept;
}

}  // namespace engine

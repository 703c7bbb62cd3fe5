#include "assets/storage_space.h"

#include <filesystem>

#include "engine/files/files.h"

void StorageSpace::ForceUpdateStorageSpace() {
    std::filesystem::path folder = std::filesystem::absolute(engine::GetFolders().player);
    // The player's folder may not exist yet. An existing parent folder is on the same disk.
    while (!std::filesystem::exists(folder)) folder = folder.parent_path();
    const std::filesystem::space_info space = std::filesystem::space(folder);
    totalSize_ = static_cast<std::int64_t>(space.capacity);
    availableSize_ = static_cast<std::int64_t>(space.available);
}

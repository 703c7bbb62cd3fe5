// Lists the types of asset files by their extension, and how each type is loaded.
#pragma once

#include <span>

#include "assets/asset_bundle.h"

struct AssetType {
    std::string_view extension;   // with the dot: ".png"
    Importer importer = nullptr;  // null: loaded as a string or as bytes
    bool isBinary = false;
};

std::span<const AssetType> AllAssetTypes();
// Returns null for unknown extensions.
const AssetType* FindAssetType(std::string_view fileName);

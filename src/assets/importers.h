// What becomes of a file when it is loaded, by its extension.
#pragma once

#include <span>

#include "assets/asset_bundle.h"

struct AssetType {
    std::string_view extension;   // ".png"
    Importer importer = nullptr;  // none: a text, or bytes
    bool isBinary = false;
};

std::span<const AssetType> AllAssetTypes();
// Null when nobody knows such files.
const AssetType* FindAssetType(std::string_view fileName);

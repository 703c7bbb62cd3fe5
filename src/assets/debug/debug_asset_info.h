// The data that the debug window (debug_asset_db_manager.h) shows: the open bundles and the loaded
// files at one moment.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "assets/tovik_string.h"

// A loaded file that is not in a bundle.
struct DebugAssetInfo {
    int refCount = 0;
    std::int64_t size = 0;  // in bytes; 0: unknown
    TovikString url;
    std::string filePath;

    std::string ToString() const;
};

struct DebugBundleAssetInfo {
    int refCount = 0;
    TovikString url;
    TovikString assetPath;

    std::string ToString() const;
};

struct DebugBundleInfo {
    int refCount = 0;
    std::int64_t size = 0;
    TovikString url;
    TovikString bundleKey;
    std::string filePath;
    std::vector<TovikString> dependencies;
    std::vector<DebugBundleAssetInfo> usedAssets;  // sorted by references, highest first

    std::string ToString() const;
};

struct DebugAssetDBInfo {
    std::vector<DebugAssetInfo> assetInfos;
    std::vector<DebugBundleInfo> bundleInfos;

    std::string ToString() const;
};

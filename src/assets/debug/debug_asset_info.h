// What the database holds at a moment, for developers to look at.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "assets/tovik_string.h"

// A loose file.
struct DebugAssetInfo {
    int refCount = 0;
    std::int64_t size = 0;  // of the file in bytes; 0 if nobody knows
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
    std::vector<DebugBundleAssetInfo> usedAssets;  // those that most need come first

    std::string ToString() const;
};

struct DebugAssetDBInfo {
    std::vector<DebugAssetInfo> assetInfos;
    std::vector<DebugBundleInfo> bundleInfos;

    std::string ToString() const;
};

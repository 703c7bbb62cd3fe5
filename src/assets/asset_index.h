// Which assets there are, and where their bytes lie.
//
// An asset is either a loose file below a mounted folder or one of the files in a bundle:
//
//   asset://assetraw/config/xml/ui.xml            assetraw/config/xml/ui.xml
//   asset://assetraw/texture/coin.png             coin.png in assetraw/texture.bundle
//
// The package lists its files, and what its bundles hold and need, in "files.txt":
//
//   assetraw/prefabs/ui/main.bundle
//   <tab>assetraw/texture.bundle                  a bundle that has to be open before it
//   <tab><tab>uimain.prefab                       an asset in it
//
// Beside a bundle in another folder stand two lists of lines, its assets in ".assets" and the
// bundles that it needs in ".deps". Of equal files the one that was mounted last counts.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "assets/later.h"
#include "assets/tovik_string.h"

class AssetIndex {
  public:
    enum class TaskType { Bundle, BundleAsset, Asset, None };

    struct AssetInfo {
        TaskType type = TaskType::Bundle;
        TovikString bundleKey;
        TovikString assetPath;  // in the bundle; empty for the bundle itself
    };

    static constexpr std::string_view protocolSep = "asset://";
    static constexpr std::string_view bundleSep = ".bundle";
    static constexpr std::string_view loadAllAssetsSep = "/*";

    AssetIndex() { UnsafeTextStore::Initialize(); }
    AssetIndex(const AssetIndex&) = delete;
    AssetIndex& operator=(const AssetIndex&) = delete;
    virtual ~AssetIndex() { UnsafeTextStore::Dispose(); }

    void Mount(std::string_view dirPath);
    // Looks through the package and all mounts.
    void GlobFiles();
    // Looks through one more folder.
    void GlobFile(std::string_view mountDir);
    // Whether the index is whole: lists beside bundles are read in the background.
    bool IsAvailable() const { return isGlobbed_ && ListsAreRead(); }

    TaskType GetTaskType(TovikString url, bool isWarning = false) const;
    TovikString GetBundleKey(TovikString url) const;
    bool AssetExists(std::string_view url) const;
    // Null when there is no such file.
    const std::string* GetAssetFilePath(TovikString url) const;
    const std::string* GetBundleFilePath(TovikString bundleKey) const;
    const std::string* GetDepsFilePath(TovikString bundleKey) const;
    // Names, below the folder of that address, of all files in it that end so.
    std::vector<std::string> GetFiles(std::string_view url, std::string_view forceExt) const;
    // What "manifest.toml" of the package says, if there is one.
    std::string GetStreamingAssetsInnerAssets() const;

    // The address of a text, with small letters.
    static TovikString ToKey(std::string_view url);
    static TovikString BundleUrl(TovikString bundleKey);

  protected:
    void TickBundleAssetListTasks();
    bool ListsAreRead() const { return listReads_.empty(); }
    std::vector<TovikString> AddressesBelow(const std::string& folder) const;

    std::vector<std::string> mounts_;
    std::unordered_map<TovikString, AssetInfo> url2AssetInfo_;
    std::unordered_map<TovikString, std::vector<TovikString>> bundleKey2Assets_;
    std::unordered_map<TovikString, std::vector<TovikString>> bundleKey2Deps_;
    std::unordered_set<TovikString> encryptionBundles_;

    void AddDeps(TovikString bundleKey, std::string_view lines);

  private:
    struct ListRead {
        TovikString bundleKey;
        std::string path;
        FileRead read;
    };

    std::string PackageFile(std::string_view fileName) const;
    void DeserializeFiles(std::string_view text);
    void AddUrl2AssetInfo(TovikString bundleKey, std::string_view lines);
    std::vector<std::string> ListMount(const std::string& folder) const;
    void AddFile(const std::string& mount, const std::string& path);

    std::unordered_map<TovikString, std::string> fileKey2FilePath_;
    std::vector<std::string> packageFiles_;
    std::vector<ListRead> listReads_;
    bool isGlobbed_ = false;
};

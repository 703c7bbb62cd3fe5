// Lists all assets and finds the file for an asset's address. An asset is a single file in a
// mounted folder, or a file in a bundle:
//
//   asset://assetraw/config/xml/ui.xml            assetraw/config/xml/ui.xml
//   asset://assetraw/texture/coin.png             coin.png in assetraw/texture.bundle
//
// The package has a file "files.txt", which lists its files and the contents of its bundles:
//
//   assetraw/prefabs/ui/main.bundle
//   <tab>assetraw/texture.bundle                  a bundle on which main.bundle depends
//   <tab><tab>uimain.prefab                       an asset in main.bundle
//
// Bundles in other folders have two lists beside them: main.assets with their assets, and main.deps
// with the bundles on which they depend. If several folders contain the same file, the folder that
// was mounted last is used.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "assets/background_result.h"
#include "assets/tovik_string.h"

class AssetIndex {
  public:
    enum class TaskType { Bundle, BundleAsset, Asset, None };

    struct AssetInfo {
        TaskType type = TaskType::Bundle;
        TovikString bundleKey;
        TovikString assetPath;  // the name in the bundle; empty: the bundle itself
    };

    static constexpr std::string_view protocolSep = "asset://";
    static constexpr std::string_view bundleSep = ".bundle";
    static constexpr std::string_view loadAllAssetsSep = "/*";

    AssetIndex() { UnsafeTextStore::Initialize(); }
    AssetIndex(const AssetIndex&) = delete;
    AssetIndex& operator=(const AssetIndex&) = delete;
    virtual ~AssetIndex() { UnsafeTextStore::Dispose(); }

    void Mount(std::string_view dirPath);
    // Creates the index anew, with the files of the package and of all mounted folders.
    void GlobFiles();
    // Adds the files of a folder to the index.
    void GlobFile(std::string_view mountDir);
    // Returns whether the index is complete. The .assets files are read in the background.
    bool IsAvailable() const { return isGlobbed_ && ListsAreRead(); }

    TaskType GetTaskType(TovikString url, bool isWarning = false) const;
    TovikString GetBundleKey(TovikString url) const;
    bool AssetExists(std::string_view url) const;
    // Return null if there is no such file.
    const std::string* GetAssetFilePath(TovikString url) const;
    const std::string* GetBundleFilePath(TovikString bundleKey) const;
    const std::string* GetDepsFilePath(TovikString bundleKey) const;
    // Returns the files in the folder `url` whose names end with `forceExt`. The paths are relative
    // to that folder.
    std::vector<std::string> GetFiles(std::string_view url, std::string_view forceExt) const;
    // Returns the text of "manifest.toml" in the package, or an empty string.
    std::string GetStreamingAssetsInnerAssets() const;

    // Converts an address to the key under which it is stored: a TovikString in lower case.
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

// Reads and writes bundles: files that contain several other files. A bundle begins with a list
// that has one line for each file, followed by the contents of the files:
//
//   plumora bundle 1
//   <size> <xxHash64 in hexadecimal> AssetRaw/Texture/Coin.png
//
// An empty line ends the list. Find() and LoadAsset() search for a name in lower case without its
// folder, such as "coin.png".
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/mapped_file.h"
#include "engine/files/result.h"
#include "engine/scene/template_reference.h"

class AssetBundle;

// A function that creates an asset from a file of a bundle. If the file refers to other assets,
// `others` finds them.
using Importer = engine::Result<engine::AssetRef<engine::Asset>> (*)(const AssetBundle& bundle,
                                                                     std::string_view name,
                                                                     engine::AssetSource& others);

class AssetBundle {
  public:
    struct File {
        std::string path;  // relative to content/; keeps upper and lower case
        std::string_view bytes;
        std::uint64_t hash = 0;

        std::string Name() const;
    };

    static std::string Write(std::span<const File> files);
    // Read a bundle from a file or from memory, and compare its files with their hashes. The bundle
    // begins at `offset`. Can be called on any thread.
    static engine::Result<std::unique_ptr<AssetBundle>> Open(const std::string& path,
                                                             std::size_t offset);
    static engine::Result<std::unique_ptr<AssetBundle>> Read(std::string bytes);
    // Unloads all assets of the bundle, even if other objects still refer to them.
    ~AssetBundle();

    // Returns null if the file is not in the bundle.
    const File* Find(std::string_view name) const;

    // Loads an asset. All callers get the same object for as long as it is in use.
    engine::Result<engine::AssetRef<engine::Asset>> LoadAsset(std::string_view name,
                                                              Importer importer,
                                                              engine::AssetSource& others);

  private:
    struct Loaded {
        std::weak_ptr<engine::Asset> asset;
        bool loading = false;
    };

    AssetBundle() = default;
    std::string ReadList(std::string_view rest);

    // One of them contains the bytes of all files.
    std::unique_ptr<engine::MappedFile> mapped_;
    std::string bytes_;
    std::vector<File> files_;
    std::unordered_map<std::string, std::size_t> byName_;
    std::map<std::string, Loaded, std::less<>> loaded_;
};

// Several files in one. A bundle begins with text, a line for each file, and goes on with their
// bytes:
//
//   plumora bundle 1
//   <size> <xxHash64 in hexadecimal> AssetRaw/Texture/Coin.png
//
// An empty line ends the list. Files are asked for by their own name in lower case, "coin.png".
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/result.h"
#include "engine/scene/template_reference.h"

class AssetBundle;

// Makes an asset of one file of a bundle. Others that it names are found in the source.
using Importer = engine::Result<engine::AssetRef<engine::Asset>> (*)(const AssetBundle& bundle,
                                                                     std::string_view name,
                                                                     engine::AssetSource& others);

class AssetBundle {
  public:
    struct File {
        std::string path;  // below content/, as its author wrote it
        std::string_view bytes;
        std::uint64_t hash = 0;

        std::string Name() const;
    };

    static std::string Write(std::span<const File> files);
    // Checks all of it. What stands before the offset is not read. Any thread may do this.
    static engine::Result<std::unique_ptr<AssetBundle>> Read(std::string bytes,
                                                             std::size_t offset = 0);
    // Unloads everything that was loaded from it, whoever still points to it.
    ~AssetBundle();

    // Null when it is not in the bundle.
    const File* Find(std::string_view name) const;
    const std::vector<File>& Files() const { return files_; }

    // The same object for everyone, as long as anyone holds it.
    engine::Result<engine::AssetRef<engine::Asset>> LoadAsset(std::string_view name,
                                                              Importer importer,
                                                              engine::AssetSource& others);

  private:
    struct Loaded {
        std::weak_ptr<engine::Asset> asset;
        bool loading = false;
    };

    AssetBundle() = default;
    std::string ReadList(std::size_t offset);

    std::string bytes_;
    std::vector<File> files_;
    std::unordered_map<std::string, std::size_t> byName_;
    std::map<std::string, Loaded, std::less<>> loaded_;
};

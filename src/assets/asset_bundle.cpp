/*
 * Writes and reads bundles, which hold several files in one. A bundle starts with a version line
 * and a line for each file with its size, hash and path; after an empty line, the contents follow
 * without gaps. Open() maps a bundle from disk and Read() takes one from memory; both use
 * ReadList() to check it and fill the index. LoadAsset() then imports by name and shares an asset
 * as long as it is in use.
 */
#include "assets/asset_bundle.h"

#include "assets/fixed_string.h"
#include "assets/xx_hash.h"
#include "engine/text/numbers.h"

using engine::ReadNumber;

namespace {

constexpr std::string_view FirstLine = "plumora bundle 1";

// Returns the part of `rest` before the next character `end`. Removes this part and `end` from
// `rest`.
std::string_view Take(std::string_view& rest, char end) {
    // Without `end`, find() returns npos and the whole rest is taken; the minimum then keeps
    // remove_prefix() within the text. "12 ab" split at a space gives "12" and leaves "ab".
    const std::string_view taken = rest.substr(0, rest.find(end));
    rest.remove_prefix(std::min(taken.size() + 1, rest.size()));
    return taken;
}

}  // namespace

// Without a slash, rfind() + 1 wraps to 0 and the whole path is the name. "UI/Icon.PNG" gives
// "icon.png".
std::string AssetBundle::File::Name() const {
    const std::string_view name = std::string_view(path).substr(path.rfind('/') + 1);
    return std::string(FixedStringUtil::ToLower(FixedString512(name)).View());
}

std::string AssetBundle::Write(std::span<const File> files) {
    std::string bundle = fmt::format("{}\n", FirstLine);
    // No offsets are stored, so the contents must follow in the order of this list. A path may
    // contain spaces, because it is the last part of its line, but no line break.
    for (const File& file : files)
        bundle += fmt::format("{} {:016x} {}\n", file.bytes.size(), XXHash::Hash64(file.bytes),
                              file.path);
    bundle += '\n';
    for (const File& file : files) bundle += file.bytes;
    return bundle;
}

engine::Result<std::unique_ptr<AssetBundle>> AssetBundle::Open(const std::string& path,
                                                               std::size_t offset) {
    auto file = engine::MappedFile::Open(path);
    if (!file) return {nullptr, file.error};
    std::unique_ptr<AssetBundle> bundle(new AssetBundle);
    bundle->mapped_ = std::move(*file);
    const std::string_view bytes = bundle->mapped_->Bytes();
    // An offset beyond the end gives an empty text, which is reported as not being a bundle.
    std::string error = bundle->ReadList(bytes.substr(std::min(offset, bytes.size())));
    bundle->mapped_->ReleaseMemory();
    if (!error.empty()) bundle.reset();
    return {std::move(bundle), std::move(error)};
}

engine::Result<std::unique_ptr<AssetBundle>> AssetBundle::Read(std::string bytes) {
    std::unique_ptr<AssetBundle> bundle(new AssetBundle);
    // Must happen before ReadList(), because the files keep views into bytes_.
    bundle->bytes_ = std::move(bytes);
    std::string error = bundle->ReadList(bundle->bytes_);
    if (!error.empty()) bundle.reset();
    return {std::move(bundle), std::move(error)};
}

std::string AssetBundle::ReadList(std::string_view rest) {
    if (const std::string_view line = Take(rest, '\n'); line != FirstLine)
        return line.starts_with("plumora bundle ") ? "is a bundle of an unsupported version"
                                                   : "is not a bundle";
    std::vector<std::size_t> sizes;
    for (std::string_view line; !(line = Take(rest, '\n')).empty();) {
        std::size_t size = 0;
        File file;
        const bool isValid = ReadNumber(Take(line, ' '), size) &&
                             ReadNumber(Take(line, ' '), file.hash, 16) && !line.empty();
        if (!isValid) return "has an invalid list of files";
        file.path = line;
        // Stores an index, because pointers into files_ would become invalid when it grows. It
        // must be taken before push_back().
        byName_.emplace(file.Name(), files_.size());
        files_.push_back(std::move(file));
        sizes.push_back(size);
    }
    for (std::size_t i = 0; i < files_.size(); ++i) {
        // With sizes 3 and 5 and only 7 bytes, the first file takes 3, and 5 > 4 reports the
        // second as truncated.
        if (sizes[i] > rest.size()) return "is truncated";
        files_[i].bytes = rest.substr(0, sizes[i]);
        rest.remove_prefix(sizes[i]);
        if (XXHash::Hash64(files_[i].bytes) != files_[i].hash)
            return "contains a damaged file: " + files_[i].path;
    }
    return rest.empty() ? "" : "has more bytes than its list of files";
}

// Runs before the members are destroyed, so the bundle's bytes still exist while assets that are
// in use elsewhere are unloaded.
AssetBundle::~AssetBundle() {
    for (auto& [name, loaded] : loaded_)
        if (const auto asset = loaded.asset.lock()) asset->Unload();
}

// Compares exactly, so the name must be in lower case, as File::Name() returns it.
const AssetBundle::File* AssetBundle::Find(std::string_view name) const {
    const auto found = byName_.find(std::string(name));
    return found == byName_.end() ? nullptr : &files_[found->second];
}

engine::Result<engine::AssetRef<engine::Asset>> AssetBundle::LoadAsset(
    std::string_view name, Importer importer, engine::AssetSource& others) {
    if (!Find(name)) return {{}, "is not in its bundle"};
    // The importer can load further assets from this bundle, so loaded_ needs a container whose
    // references survive insertions.
    Loaded& loaded = loaded_[std::string(name)];
    if (auto asset = loaded.asset.lock(); engine::Exists(asset)) return {std::move(asset), {}};
    // If A needs B and B needs A, the second request for A arrives while its flag is set and ends
    // here instead of recursing forever.
    if (loaded.loading) return {{}, "refers to itself"};
    loaded.loading = true;
    engine::Result<engine::AssetRef<engine::Asset>> result;
    // Exceptions become errors, so that the flag below is reset. Otherwise each later attempt
    // would report that the asset refers to itself.
    try {
        result = importer(*this, name, others);
    } catch (const std::exception& exception) {
        result.error = exception.what();
    }
    loaded.loading = false;
    if (mapped_) mapped_->ReleaseMemory();
    // Errors are not stored: after a failure without an asset, the next call runs the importer
    // again.
    loaded.asset = *result;
    return result;
}

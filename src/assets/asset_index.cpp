/*
 * Keeps the index that leads from an address to a bundle or to a file on disk. GlobFiles()
 * rebuilds it from the manifest of the package and then from the mounted folders. Bundles outside
 * the package have their own list files, which TickBundleAssetListTasks() reads in the background,
 * so their assets become known only some time later. Addresses and file keys are compared in lower
 * case, while the stored paths keep their case for the file system.
 */
#include "assets/asset_index.h"

#include "assets/encrypt_util.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"

using engine::Log;

namespace {

// Calls a function for each line that is not empty. The last line is ignored if no line feed
// follows.
template <class Function>
void ForEachLine(std::string_view text, Function&& function) {
    // The text "a\n\nb\nc" gives "a" and "b": the empty line is skipped, and "c" has no line feed.
    for (std::size_t end; (end = text.find('\n')) != text.npos; text.remove_prefix(end + 1))
        if (end > 0) function(text.substr(0, end));
}

bool IsBundle(std::string_view fileKey) {
    const std::size_t found = fileKey.find(AssetIndex::bundleSep);
    return found != fileKey.npos && found + AssetIndex::bundleSep.size() == fileKey.size();
}

// The path must end with bundleSep, which the callers make sure of. The ending is cut by its
// length, so its case does not matter.
std::string_view WithoutEnding(std::string_view path) {
    return path.substr(0, path.size() - AssetIndex::bundleSep.size());
}

// Returns whether the index leaves out this file, because it is not an asset.
bool IsIgnored(std::string_view fileKey) {
    return fileKey.find("entityscenes") != fileKey.npos ||
           fileKey.find("content_archives") != fileKey.npos;
}

bool IsInPackage(const std::string& folder) {
    // The slash on both sides keeps a folder such as "package2" from counting as part of
    // "package", while the package folder itself still matches.
    return (folder + "/").starts_with(engine::GetFolders().package + "/");
}

template <class Map>
auto* FindIn(Map& map, TovikString key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

}  // namespace

TovikString AssetIndex::ToKey(std::string_view url) {
    return FixedStringUtil::ToLower(FixedString512(url));
}

TovikString AssetIndex::BundleUrl(TovikString bundleKey) {
    return FixedString512(protocolSep).Append(bundleKey.Value());
}

void AssetIndex::Mount(std::string_view dirPath) {
    std::string& folder = mounts_.emplace_back(dirPath);
    std::replace(folder.begin(), folder.end(), '\\', '/');
}

void AssetIndex::GlobFiles() {
    url2AssetInfo_.clear();
    bundleKey2Assets_.clear();
    isGlobbed_ = false;
    packageFiles_.clear();
    const engine::Result<std::string> manifest = engine::ReadFile(PackageFile("files.txt"));
    if (manifest)
        DeserializeFiles(*manifest);
    else
        Log::Error("AssetDB", "加载 StreamingAssets 路径下的 files.txt 失败! {}", manifest.error);
    // The manifest has to be read before this, because ListMount() takes the files of the package
    // from packageFiles_. If two folders contain the same file, the one mounted later wins.
    for (const std::string& mount : mounts_) GlobFile(mount);
    isGlobbed_ = true;
}

std::string AssetIndex::PackageFile(std::string_view fileName) const {
    return fmt::format("{}/{}", engine::GetFolders().package, fileName);
}

std::string AssetIndex::GetStreamingAssetsInnerAssets() const {
    return engine::ReadFile(PackageFile("manifest.toml")).value;
}

// A line without a tab names a file. Below it, lines with two tabs are its assets and lines with
// one tab its dependencies. They are stored when the next file begins, and once more at the end
// for the last file.
void AssetIndex::DeserializeFiles(std::string_view text) {
    // `assets` and `deps` collect the lines of a bundle in the format of .assets and .deps files.
    std::string file, assets, deps;
    const auto finish = [&] {
        if (IsBundle(file)) {
            const TovikString key{std::string_view(file)};
            AddUrl2AssetInfo(key, assets);
            // Without dependencies here, no entry is made, so that the database still looks for a
            // .deps file.
            if (!deps.empty()) AddDeps(key, deps);
        }
        assets.clear();
        deps.clear();
    };
    ForEachLine(text, [&](std::string_view line) {
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (line.starts_with('\t') && file.empty()) {
            Log::Error("AssetDB", "{} 不存在，请检查清单文件!", file);
        } else if (line.starts_with("\t\t")) {
            assets.append(line.substr(2)) += '\n';
        } else if (line.starts_with('\t')) {
            deps.append(line.substr(1)) += '\n';
        } else {
            finish();
            file = line;
            packageFiles_.push_back(file);
        }
    });
    finish();
}

void AssetIndex::AddUrl2AssetInfo(TovikString bundleKey, std::string_view lines) {
    if (lines.empty()) return;
    const FixedString512 bundleUrl = BundleUrl(bundleKey).Value();
    const AssetInfo bundle{TaskType::Bundle, bundleKey, {}};
    url2AssetInfo_[bundleUrl] = bundle;
    // LoadAllAssets() requests this second address, which must lead to the same bundle.
    url2AssetInfo_[FixedString512(bundleUrl).Append(loadAllAssetsSep)] = bundle;
    // A bundle "ui/icons" plus bundleSep with the line "coin.png" gives an address that ends in
    // "ui/icons/coin.png".
    const FixedString512 folder = FixedString512(WithoutEnding(bundleUrl)).Append("/");
    std::vector<TovikString>& assets = bundleKey2Assets_[bundleKey];
    ForEachLine(lines, [&](std::string_view line) {
        if (line == EncryptUtil::AssetsEncryptPrepend) {
            encryptionBundles_.insert(bundleKey);
            return;
        }
        const TovikString url = FixedString512(folder).Append(line);
        assets.push_back(url);
        url2AssetInfo_[url] = {TaskType::BundleAsset, bundleKey, TovikString(line)};
    });
}

void AssetIndex::AddDeps(TovikString bundleKey, std::string_view lines) {
    // The entry is created even if there are no lines. This marks the dependencies as known.
    std::vector<TovikString>& deps = bundleKey2Deps_[bundleKey];
    ForEachLine(lines, [&](std::string_view line) {
        const TovikString key(line);
        // The dependencies of a bundle may be read twice: from the package and from another folder.
        // Each dependency must be added only once.
        if (std::find(deps.begin(), deps.end(), key) == deps.end()) deps.push_back(key);
    });
}

void AssetIndex::GlobFile(std::string_view mountDir) {
    // The old value is restored at the end, so a call from GlobFiles() does not set the flag
    // before all folders are done.
    const bool wasGlobbed = std::exchange(isGlobbed_, false);
    const std::string mount(mountDir);
    for (const std::string& path : ListMount(mount)) AddFile(mount, path);
    isGlobbed_ = wasGlobbed;
}

// Returns the paths of all files in a mounted folder. If the folder is in the package, takes
// them from files.txt, not from the disk.
std::vector<std::string> AssetIndex::ListMount(const std::string& folder) const {
    if (!IsInPackage(folder)) return engine::ListFiles(folder);
    std::vector<std::string> files;
    for (const std::string& file : packageFiles_) {
        std::string path = PackageFile(file);
        if (path.starts_with(folder + "/")) files.push_back(std::move(path));
    }
    return files;
}

void AssetIndex::AddFile(const std::string& mount, const std::string& path) {
    // The path must begin with the mounted folder and a slash. For the folder "data/mods", the
    // path "data/mods/UI/A.png" gives the key "ui/a.png".
    const FixedString512 name = std::string_view(path).substr(mount.size() + 1);
    const FixedString512 key = FixedStringUtil::ToLower(FixedStringUtil::Replace(name, '\\', '/'));
    if (IsIgnored(key)) return;
    fileKey2FilePath_[key] = path;
    // The lists of bundles in the package come from files.txt, so only bundles in other folders
    // need their .assets file.
    if (IsBundle(key) && !IsInPackage(mount))
        listReads_.push_back({key, std::string(WithoutEnding(path)) + ".assets", {}});
}

void AssetIndex::TickBundleAssetListTasks() {
    std::erase_if(listReads_, [this](ListRead& task) {
        if (!task.read.Started()) task.read = ReadInBackground(task.path);
        const engine::Result<std::string>* list = task.read.Get();
        if (!list) return false;
        // The task ends even if the read fails. The error is logged only if no list of this bundle
        // is known from elsewhere, such as the package.
        if (*list)
            AddUrl2AssetInfo(task.bundleKey, **list);
        else if (!bundleKey2Assets_.contains(task.bundleKey))
            Log::Error("AssetDB", "加载资源: {} 失败! {}", task.path, list->error);
        return true;
    });
}

AssetIndex::TaskType AssetIndex::GetTaskType(TovikString url, bool isWarning) const {
    // Bundles are searched first, so an asset in a bundle takes precedence over a separate file
    // with the same address.
    if (const AssetInfo* info = FindIn(url2AssetInfo_, url)) return info->type;
    if (GetAssetFilePath(url)) return TaskType::Asset;
    if (isWarning) Log::Warning("AssetDB", "查找资源: {} 失败, 请检查资源是否存在!", url.Value());
    return TaskType::None;
}

TovikString AssetIndex::GetBundleKey(TovikString url) const {
    if (const AssetInfo* info = FindIn(url2AssetInfo_, url)) return info->bundleKey;
    Log::Error("AssetDB", "查找资源: {} 所属的 bundle 失败, 请检查资源是否存在!", url.Value());
    return {};
}

bool AssetIndex::AssetExists(std::string_view url) const {
    return GetTaskType(ToKey(url)) != TaskType::None;
}

const std::string* AssetIndex::GetAssetFilePath(TovikString url) const {
    const std::string_view text = url.Value();
    if (text.size() <= protocolSep.size()) return nullptr;
    return FindIn(fileKey2FilePath_, TovikString::ForLookup(text.substr(protocolSep.size())));
}

const std::string* AssetIndex::GetBundleFilePath(TovikString bundleKey) const {
    return FindIn(fileKey2FilePath_, bundleKey);
}

const std::string* AssetIndex::GetDepsFilePath(TovikString bundleKey) const {
    const std::string_view key = bundleKey.Value();
    const std::size_t ending = key.find(bundleSep);
    if (ending == key.npos) return nullptr;
    // The key "ui/icons" plus bundleSep leads to "ui/icons.deps". Null means that there is no such
    // file.
    return FindIn(fileKey2FilePath_,
                  TovikString::ForLookup(fmt::format("{}.deps", key.substr(0, ending))));
}

// The names are relative to the folder in the address. A name found in several mounted folders is
// returned once.
std::vector<std::string> AssetIndex::GetFiles(std::string_view url,
                                              std::string_view forceExt) const {
    std::vector<std::string> names;
    for (const std::string& mount : mounts_) {
        std::string folder = mount + "/";
        if (url.size() > protocolSep.size())
            folder.append(url.substr(protocolSep.size())).append("/");
        for (const std::string& path : ListMount(mount)) {
            if (!path.starts_with(folder) || !path.ends_with(forceExt)) continue;
            std::string name = path.substr(folder.size());
            if (std::find(names.begin(), names.end(), name) == names.end())
                names.push_back(std::move(name));
        }
    }
    return names;
}

// For a bundle, this includes the addresses of its assets, and its own address can occur twice. A
// file replaced by one from another folder is not found, because only the path stored last is
// compared.
std::vector<TovikString> AssetIndex::AddressesBelow(const std::string& folder) const {
    std::vector<TovikString> urls;
    for (const auto& [key, path] : fileKey2FilePath_) {
        if (!path.starts_with(folder + "/")) continue;
        urls.push_back(BundleUrl(key));
        if (!IsBundle(key.Value())) continue;
        for (const auto& [url, info] : url2AssetInfo_)
            if (info.bundleKey == key) urls.push_back(url);
    }
    return urls;
}

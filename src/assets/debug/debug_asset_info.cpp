#include "assets/debug/debug_asset_info.h"

#include <filesystem>

#include "assets/asset_db.h"
#include "assets/common_util.h"

namespace {

std::string SizeText(std::int64_t size) {
    return size == 0 ? "-" : CommonUtil::FormatBytesToString(size);
}

std::int64_t SizeOf(const std::string& path) {
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(path, error);
    return error ? 0 : static_cast<std::int64_t>(size);
}

}  // namespace

std::string DebugAssetInfo::ToString() const {
    return fmt::format("{}\n\trefCount: {}\n\tsize: {}\n\tfilePath: {}", url.Value(), refCount,
                       SizeText(size), filePath);
}

std::string DebugBundleAssetInfo::ToString() const {
    return fmt::format("{}\n\trefCount: {}\n\tassetPath: {}", url.Value(), refCount,
                       assetPath.Value());
}

std::string DebugBundleInfo::ToString() const {
    std::string text = fmt::format(
        "{}\n\trefCount: {}\n\tbundleKey: {}\n\tsize: {}\n\tfilePath: {}\n\tdependencies: ({})",
        url.Value(), refCount, bundleKey.Value(), SizeText(size), filePath, dependencies.size());
    for (TovikString key : dependencies) text.append("\n\t\t").append(key.Value());
    text += fmt::format("\n\tusedAssets: ({})", usedAssets.size());
    for (const DebugBundleAssetInfo& asset : usedAssets) {
        text += "\n\t\t";
        for (char character : asset.ToString()) text.append(character == '\t' ? 3 : 1, character);
    }
    return text;
}

std::string DebugAssetDBInfo::ToString() const {
    std::string text = fmt::format("assetInfos: ({})", assetInfos.size());
    for (const DebugAssetInfo& asset : assetInfos) text += "\n" + asset.ToString();
    text += fmt::format("\n\nbundleInfos: ({})", bundleInfos.size());
    for (const DebugBundleInfo& bundle : bundleInfos) text += "\n" + bundle.ToString();
    return text;
}

DebugAssetDBInfo AssetDB::GetDebugAssetDBInfo() const {
    DebugAssetDBInfo info;
    std::unordered_map<TovikString, std::vector<DebugBundleAssetInfo>> used;
    for (const auto& [url, handle] : url2handle_) {
        const Slot& slot = *Find(handle);
        const auto known = url2AssetInfo_.find(url);
        const std::string* path = GetAssetFilePath(url);
        if (slot.status != Status::Succeeded || slot.isBundle || slot.isAssetList) continue;
        if (known != url2AssetInfo_.end())
            used[known->second.bundleKey].push_back({slot.refCount, url, known->second.assetPath});
        else if (path)
            info.assetInfos.push_back({slot.refCount, SizeOf(*path), url, *path});
    }
    for (const auto& [url, handle] : url2handle_) {
        const Slot& slot = *Find(handle);
        if (!slot.bundle) continue;
        const TovikString key = GetBundleKey(url);
        const std::string& path = *GetBundleFilePath(key);
        std::vector<DebugBundleAssetInfo>& assets = used[key];
        std::sort(assets.begin(), assets.end(),
                  [](auto& a, auto& b) { return a.refCount > b.refCount; });
        info.bundleInfos.push_back({slot.refCount, SizeOf(path), url, key, path,
                                    bundleKey2Deps_.at(key), std::move(assets)});
    }
    return info;
}

/*
 * Builds the whole package in memory, compares it with what the folder holds, and writes only the
 * differences. The old files are read first, because ReadContent, the comparison and the removal
 * at the end all need them. If the content has errors, BuildPackage returns before it writes or
 * removes a file. Obsolete files go last, so a failed write leaves them in place.
 */
#include "pack/package.h"

#include <fmt/format.h>

#include <filesystem>

#include "assets/encrypt_util.h"
#include "engine/files/files.h"

namespace pack {
namespace {

// Returns the bundle as it is stored in the package. Some bundles begin with an encryption header.
std::string Packed(const std::string& key, const ContentBundle& bundle) {
    return bundle.hasHeader ? EncryptUtil::GenerateByte8(key) + bundle.bytes : bundle.bytes;
}

// The indentation tells the entries apart: no tab for a key, one for a dependency, two for a file
// in the bundle. BuildPackage relies on this when it looks for keys in the old list.
std::string ListOf(const std::string& key, const ContentBundle& bundle) {
    std::string list = key + "\n";
    for (const auto& [dependency, reference] : bundle.dependencies)
        list += "\t" + dependency + "\n";
    if (bundle.hasHeader) list += fmt::format("\t\t{}\n", EncryptUtil::AssetsEncryptPrepend);
    for (const ContentFile* file : bundle.files) list += "\t\t" + file->Name() + "\n";
    return list;
}

}  // namespace

Outcome BuildPackage(const std::string& contentFolder, const std::string& packageFolder) {
    std::map<std::string, std::string> old;
    // The key is the path after the folder and one slash, so packageFolder must not end with a
    // slash.
    for (const std::string& path : engine::ListFiles(packageFolder))
        old.emplace(path.substr(packageFolder.size() + 1), engine::ReadFile(path).value);

    const Content content = ReadContent(contentFolder, old, packageFolder);
    Outcome outcome{content.errors, content.missing};
    if (!outcome.errors.empty()) return outcome;

    std::map<std::string, std::string> package;
    std::string list;
    for (const auto& [key, bundle] : content.bundles) {
        package.emplace(key, Packed(key, bundle));
        list += ListOf(key, bundle);
    }
    for (const auto& [key, file] : content.files) {
        if (!file.bundle.empty()) continue;
        package.emplace(key, file.bytes);
        list += key + "\n";
    }
    package.emplace("files.txt", list);

    outcome.files = static_cast<int>(package.size());
    for (const auto& [key, bytes] : package) {
        // files.txt is in the map too, so it is compared and counted like the other files.
        const auto known = old.find(key);
        if (known != old.end() && known->second == bytes) continue;
        const std::string error = engine::WriteFile(packageFolder + "/" + key, bytes);
        if (!error.empty()) throw std::runtime_error(error);
        ++outcome.written;
    }
    // Removes only files that the previous files.txt lists, because other files in the folder may
    // not belong to the package.
    const std::string listed = "\n" + old["files.txt"];
    // The line breaks around the key match whole lines only: "a.png" matches neither "ba.png" nor
    // the indented "\t\ta.png". Without an old files.txt the list is empty, and nothing is
    // removed.
    for (const auto& [key, bytes] : old)
        if (!package.contains(key) && listed.find("\n" + key + "\n") != listed.npos)
            std::filesystem::remove(packageFolder + "/" + key);
    return outcome;
}

}  // namespace pack

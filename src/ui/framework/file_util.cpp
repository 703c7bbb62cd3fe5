/*
 * Wraps the file functions of the engine and the standard library for reading, writing, listing
 * and hashing. Failures to read, write or open a folder come back as an empty result or a log
 * entry. The listings are built by walking folders, and hashing a file goes through ReadAllText().
 */
#include "ui/framework/file_util.h"

#include <fnmatch.h>

#include <algorithm>
#include <filesystem>

#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"

namespace fs = std::filesystem;

namespace {

std::string WithSlashes(std::string path) {
    std::replace(path.begin(), path.end(), '\\', '/');
    return path;
}

void AddBelow(const fs::path& dir, const FileUtil::Filter& filter,
              std::vector<std::string>& found) {
    // With an error code, a folder that is missing or can't be opened gives an empty loop instead
    // of an exception.
    std::error_code missing;
    for (const auto& entry : fs::directory_iterator(dir, missing)) {
        // The filter sees the path as the file system spells it. Backslashes are replaced only in
        // the result.
        const std::string path = entry.path().string();
        if (entry.is_directory())
            AddBelow(entry.path(), filter, found);
        else if (!path.ends_with(".meta") && !path.ends_with(".tpsheet") &&
                 (!filter || filter(path)))
            found.push_back(WithSlashes(path));
    }
}

}  // namespace

bool FileUtil::Exists(const std::string& filePath) {
    // A folder with this name gives false, too.
    return fs::is_regular_file(filePath);
}

std::optional<std::string> FileUtil::ReadAllText(const std::string& filePath) {
    const auto text = engine::ReadFile(filePath);
    return text ? std::optional(*text) : std::nullopt;
}

void FileUtil::WriteAllText(const std::string& filePath, std::string_view content) {
    const fs::path folder = fs::path(filePath).parent_path();
    // A bare name such as "a.txt" has no parent folder to create. The result is ignored, because
    // false can also mean that the folder exists.
    if (!folder.empty()) CreateDirectory(folder.string());
    const std::string error = engine::WriteFile(filePath, content);
    if (!error.empty()) engine::Log::Error("File", "{}", error);
}

bool FileUtil::CreateDirectory(std::string dir) {
    std::error_code failed;
    return fs::create_directories(WithSlashes(std::move(dir)), failed);
}

std::vector<std::string> FileUtil::GetFiles(const std::string& dir, const std::string& pattern,
                                            bool isRecursive) {
    std::vector<std::string> found;
    // The pattern is compared with the file name alone, so in a recursive search "*.png" also
    // finds "icons/small/a.png". fnmatch() returns 0 for a match.
    const auto add = [&](const fs::directory_entry& entry) {
        if (entry.is_regular_file() &&
            fnmatch(pattern.c_str(), entry.path().filename().c_str(), 0) == 0)
            found.push_back(entry.path().string());
    };
    std::error_code missing;
    if (isRecursive)
        for (const auto& entry : fs::recursive_directory_iterator(dir, missing)) add(entry);
    else
        for (const auto& entry : fs::directory_iterator(dir, missing)) add(entry);
    return found;
}

std::vector<std::string> FileUtil::GetFileSystemEntries(const std::string& dir,
                                                        const Filter& filter) {
    std::vector<std::string> found;
    AddBelow(dir, filter, found);
    return found;
}

std::string FileUtil::ToMd5(std::span<const std::uint8_t> bytes) {
    return engine::ToHex(engine::Md5({reinterpret_cast<const char*>(bytes.data()), bytes.size()}));
}
// A std::string is taken as a path, not as the data to hash. An empty file still has a hash, so an
// empty result means that reading failed.
std::string FileUtil::ToMd5(const std::string& path) {
    const auto bytes = ReadAllText(path);
    return bytes ? engine::ToHex(engine::Md5(*bytes)) : "";
}

// Reads, writes and lists files, and computes MD5 hashes. Missing parent folders are created.
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

class FileUtil {
  public:
    using Filter = std::function<bool(const std::string& path)>;

    static bool Exists(const std::string& filePath);
    static std::optional<std::string> ReadAllText(const std::string& filePath);
    static void WriteAllText(const std::string& filePath, std::string_view content);
    // Returns false if the folder exists already or can't be created.
    static bool CreateDirectory(std::string dir);

    // Returns the files in a folder that match a pattern such as "*.png".
    static std::vector<std::string> GetFiles(const std::string& dir, const std::string& pattern,
                                             bool isRecursive);
    // Returns all files below a folder that pass the filter, except .meta and .tpsheet files.
    static std::vector<std::string> GetFileSystemEntries(const std::string& dir,
                                                         const Filter& filter = nullptr);

    static std::string ToMd5(std::span<const std::uint8_t> bytes);
    static std::string ToMd5(const std::string& path);  // hash of a file; empty if it can't be read
};

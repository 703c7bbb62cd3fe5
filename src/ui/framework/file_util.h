// Files and folders with the folders above them made by themselves, and digests of their bytes.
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
    static bool CreateDirectory(std::string dir);  // whether it was not there

    // In that folder alone, or also below it; "*" stands for any letters of a name.
    static std::vector<std::string> GetFiles(const std::string& dir, const std::string& pattern,
                                             bool isRecursive);
    // All below the folder that the filter lets through, without the companions of pictures.
    static std::vector<std::string> GetFileSystemEntries(const std::string& dir,
                                                         const Filter& filter = nullptr);

    static std::string ToMd5(std::span<const std::uint8_t> bytes);
    static std::string ToMd5(const std::string& path);  // of a file; empty when there is none
};

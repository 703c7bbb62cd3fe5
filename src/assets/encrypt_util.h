// Hides the file type of bundles by adding eight bytes at their beginning.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

class EncryptUtil {
  public:
    static constexpr std::size_t EncryptPrependOffset = 8;
    // A bundle begins with the eight bytes if its .assets file contains this line.
    static constexpr std::string_view AssetsEncryptPrepend = "1o";

    // Adds the eight bytes to a file. Must be called only once for each file. Returns an error, or
    // an empty string.
    static std::string PrependEncryptHeadToFile(const std::string& filePath,
                                                std::string_view targetPath);
    // Returns eight bytes. Their values do not matter, because readers skip them.
    static std::string GenerateByte8(std::string_view targetPath);
};

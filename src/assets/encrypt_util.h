// Hides the file type of bundles by adding eight bytes at their beginning.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

class EncryptUtil {
  public:
    static constexpr std::size_t EncryptPrependOffset = 8;
    // If a bundle's .assets file contains this line, the bundle begins with eight additional bytes,
    // which hide its file type.
    static constexpr std::string_view AssetsEncryptPrepend = "1o";

    // Hides the type of a file by adding eight bytes at its beginning. Must be called only once for
    // each file. Returns an error, or an empty string.
    static std::string PrependEncryptHeadToFile(const std::string& filePath,
                                                std::string_view targetPath);
    // Returns eight bytes that hide the type of a file. Their values do not matter, because readers
    // skip them.
    static std::string GenerateByte8(std::string_view targetPath);
};

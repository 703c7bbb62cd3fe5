// Bundles may begin with eight additional bytes that hide their file type.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

class EncryptUtil {
  public:
    static constexpr std::size_t EncryptPrependOffset = 8;
    // The line that marks such a bundle in its list of assets.
    static constexpr std::string_view AssetsEncryptPrepend = "1o";

    // Adds the bytes to a file. Call it only once per file. Returns the error, or an empty string.
    static std::string PrependEncryptHeadToFile(const std::string& filePath,
                                                std::string_view targetPath);
    // Returns the eight bytes. Readers skip them, so their values do not matter.
    static std::string GenerateByte8(std::string_view targetPath);
};

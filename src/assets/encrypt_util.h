// Files of bundles may begin with eight bytes that hide what they are.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

class EncryptUtil {
  public:
    static constexpr std::size_t EncryptPrependOffset = 8;
    // The line that marks such a bundle in its list of assets.
    static constexpr std::string_view AssetsEncryptPrepend = "1o";

    // Gives the error, empty if it went well. To be done once for a file.
    static std::string PrependEncryptHeadToFile(const std::string& filePath,
                                                std::string_view targetPath);
    // Any eight bytes would do.
    static std::string GenerateByte8(std::string_view targetPath);
};

// Digests of texts, as the maker's services expect them.
#pragma once

#include <string>
#include <string_view>

namespace sdk {

struct CryptoHelper {
    // As hexadecimal digits.
    static std::string ComputeMD5Hash(std::string_view rawData, bool isUpper = false);
    static std::string ComputeSHA1Hash(std::string_view rawData);
    static std::string ComputeSHA256Hash(std::string_view rawData);
    // 32 lower-case hexadecimal digits that nobody can guess; with hyphens, 36 characters.
    static std::string NewUuid(bool withHyphens = false);
};

}  // namespace sdk

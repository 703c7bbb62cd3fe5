// Hashes and random identifiers for requests to the SDK's servers.
#pragma once

#include <string>
#include <string_view>

namespace sdk {

struct CryptoHelper {
    // Return the hash as hexadecimal digits.
    static std::string ComputeMD5Hash(std::string_view rawData, bool isUpper = false);
    static std::string ComputeSHA1Hash(std::string_view rawData);
    static std::string ComputeSHA256Hash(std::string_view rawData);

    // Returns a random UUID: 32 lower-case hexadecimal digits, or 36 characters with hyphens.
    static std::string NewUuid(bool withHyphens = false);
};

}  // namespace sdk

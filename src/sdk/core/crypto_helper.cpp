#include "sdk/core/crypto_helper.h"

#include <fmt/format.h>
#include <openssl/rand.h>

#include <boost/algorithm/string/case_conv.hpp>
#include <stdexcept>

#include "engine/files/digest.h"

namespace sdk {

std::string CryptoHelper::ComputeMD5Hash(std::string_view rawData, bool isUpper) {
    const std::string digits = engine::ToHex(engine::Md5(rawData));
    return isUpper ? boost::algorithm::to_upper_copy(digits) : digits;
}
std::string CryptoHelper::ComputeSHA1Hash(std::string_view rawData) {
    return engine::ToHex(engine::Sha1(rawData));
}
std::string CryptoHelper::ComputeSHA256Hash(std::string_view rawData) {
    return engine::ToHex(engine::Sha256(rawData));
}

std::string CryptoHelper::NewUuid(bool withHyphens) {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw std::runtime_error("Cannot create a UUID: no random bytes from the system");
    bytes[6] = (bytes[6] & 0x0F) | 0x40;
    bytes[8] = (bytes[8] & 0x3F) | 0x80;
    std::string text = fmt::format("{:02x}", fmt::join(bytes, ""));
    if (withHyphens)
        for (const int at : {8, 13, 18, 23}) text.insert(at, 1, '-');
    return text;
}

}  // namespace sdk

#include "sdk/core/crypto_helper.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <stdexcept>

namespace sdk {
namespace {

std::string Digest(std::string_view text, const EVP_MD* algorithm, bool isUpper) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (EVP_Digest(text.data(), text.size(), digest, &size, algorithm, nullptr) != 1)
        throw std::runtime_error("this machine cannot make such a digest");
    return isUpper ? fmt::format("{:02X}", fmt::join(digest, digest + size, ""))
                   : fmt::format("{:02x}", fmt::join(digest, digest + size, ""));
}

}  // namespace

std::string CryptoHelper::ComputeMD5Hash(std::string_view rawData, bool isUpper) {
    return Digest(rawData, EVP_md5(), isUpper);
}

std::string CryptoHelper::ComputeSHA1Hash(std::string_view rawData) {
    return Digest(rawData, EVP_sha1(), false);
}

std::string CryptoHelper::ComputeSHA256Hash(std::string_view rawData) {
    return Digest(rawData, EVP_sha256(), false);
}

std::string CryptoHelper::Base64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    const int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                     reinterpret_cast<const unsigned char*>(bytes.data()),
                                     static_cast<int>(bytes.size()));
    text.resize(size);
    return text;
}

std::string CryptoHelper::DecodeBase64(std::string text) {
    while (text.ends_with('=')) text.pop_back();
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    const std::size_t size = text.size() * 3 / 4;
    text.resize((text.size() + 3) / 4 * 4, '=');
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()),
                        static_cast<int>(text.size())) < 0)
        return "";
    bytes.resize(size);
    return bytes;
}

std::string CryptoHelper::NewUuid(bool withHyphens) {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw std::runtime_error("this machine has no source of chance");
    bytes[6] = (bytes[6] & 0x0F) | 0x40;
    bytes[8] = (bytes[8] & 0x3F) | 0x80;
    std::string text = fmt::format("{:02x}", fmt::join(bytes, ""));
    if (withHyphens)
        for (const int at : {8, 13, 18, 23}) text.insert(at, 1, '-');
    return text;
}

}  // namespace sdk

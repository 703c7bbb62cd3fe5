/*
 * Wraps OpenSSL's digests and Base64 functions for strings that may hold any bytes. Output goes
 * into a string that is first made large enough and then cut to the real size. Digests are raw
 * bytes, which ToHex or ToBase64 can turn into text.
 */
#include "engine/files/digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}

std::string Digest(std::string_view bytes, const EVP_MD* algorithm) {
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), &size, algorithm, nullptr) != 1)
        throw std::runtime_error("OpenSSL does not support this digest");
    digest.resize(size);
    return digest;
}

}  // namespace

std::string Md5(std::string_view bytes) {
    return Digest(bytes, EVP_md5());
}
std::string Sha1(std::string_view bytes) {
    return Digest(bytes, EVP_sha1());
}
std::string Sha256(std::string_view bytes) {
    return Digest(bytes, EVP_sha256());
}

std::string HmacSha256(std::string_view key, std::string_view text) {
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), Bytes(text), text.size(),
         Bytes(digest), &size);
    digest.resize(size);
    return digest;
}

std::string ToHex(std::string_view bytes) {
    std::string digits;
    // The cast makes each byte a number from 0 to 255, which gives exactly two digits.
    for (const char byte : bytes) digits += fmt::format("{:02x}", static_cast<unsigned char>(byte));
    return digits;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // 1 for the final null character
    text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::string FromBase64(std::string text) {
    // If there is nothing but '=', npos + 1 wraps to 0 and the whole text is erased.
    text.erase(text.find_last_not_of('=') + 1);
    if (text.size() % 4 == 1) return "";  // the last byte is incomplete
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    // Each character carries 6 bits, so 7 characters hold 7 * 3 / 4 = 5 whole bytes.
    const std::size_t size = text.size() * 3 / 4;
    text.resize((text.size() + 3) / 4 * 4, '=');
    std::string bytes(text.size() / 4 * 3, '\0');
    const int decoded = EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size()));
    // The decoded size can include zero bytes for the padding: 7 characters are padded to 8 and
    // give 6 bytes, of which 5 are kept. Invalid text gives -1.
    if (decoded < static_cast<int>(size)) return "";
    bytes.resize(size);
    return bytes;
}

}  // namespace engine

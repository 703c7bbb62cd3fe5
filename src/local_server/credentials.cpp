#include "local_server/credentials.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <stdexcept>

#include "engine/files/digest.h"

namespace server {
namespace {

// Encodes as Base64 for URLs, without padding.
std::string Base64Url(std::string_view bytes) {
    std::string text = engine::ToBase64(bytes);
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    std::erase(text, '=');
    return text;
}

std::string Signature(std::string_view text, std::string_view key) {
    return Base64Url(engine::HmacSha256(key, text));
}

}  // namespace

std::string RandomHex(std::size_t bytes) {
    std::string random(bytes, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), static_cast<int>(bytes)) != 1)
        throw std::runtime_error("OpenSSL can't generate random numbers");
    return engine::ToHex(random);
}

std::string HashPassword(const std::string& password, const std::string& salt) {
    std::string hash(32, '\0');
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                      reinterpret_cast<const unsigned char*>(salt.data()),
                      static_cast<int>(salt.size()), 20'000, EVP_sha256(),
                      static_cast<int>(hash.size()), reinterpret_cast<unsigned char*>(hash.data()));
    return engine::ToHex(hash);
}

std::string MakeToken(std::string_view claims, std::string_view key) {
    const std::string text = Base64Url(R"({"alg":"HS256","typ":"JWT"})") + "." + Base64Url(claims);
    return text + "." + Signature(text, key);
}

std::optional<std::string> ReadToken(std::string_view token, std::string_view key) {
    const std::size_t payload = token.find('.'), signature = token.rfind('.');
    if (payload == signature || signature == token.npos ||
        Signature(token.substr(0, signature), key) != token.substr(signature + 1))
        return {};
    return engine::FromBase64(std::string(token.substr(payload + 1, signature - payload - 1)));
}

}  // namespace server

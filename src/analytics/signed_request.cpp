#include "analytics/signed_request.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "analytics/preset_property.h"
#include "engine/tasks/random.h"

namespace analytics {

std::string GenSignature(const std::string& secret, const std::string& text) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    HMAC(EVP_sha256(), secret.data(), static_cast<int>(secret.size()),
         reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest, &size);
    std::string encoded(EVP_MAX_MD_SIZE * 2, '\0');
    encoded.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(encoded.data()), digest,
                                   static_cast<int>(size)));
    return encoded;
}

engine::HttpRequest SignedRequest(const std::string& host, const std::string& path,
                                  const std::string& keyID, const std::string& keySecret,
                                  std::string body) {
    const std::string nonce = std::to_string(engine::Random::Range(100000, 999999));
    const std::string timestamp = std::to_string(PresetProperty::CurrentTimeIntervalSince1970());
    const std::string signature =
        GenSignature(keySecret, "POST" + path + keyID + nonce + timestamp + body);
    return {.url = host + path,
            .method = "POST",
            .headers = {{"Content-Type", "application/json"},
                        {"X-Timestamp", timestamp},
                        {"X-Nonce", nonce},
                        {"X-AccessKeyID", keyID},
                        {"X-Signature", signature}},
            .body = std::move(body),
            .timeout = 30};
}

}  // namespace analytics

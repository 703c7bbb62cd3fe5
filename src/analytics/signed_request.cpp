/*
 * Builds POST requests that carry a signature over their own content. Each request gets a new
 * nonce and timestamp, which are signed together with the path, key ID and body and then sent as
 * headers.
 */
#include "analytics/signed_request.h"

#include "analytics/preset_property.h"
#include "engine/files/digest.h"
#include "engine/tasks/random.h"

namespace analytics {

std::string GenSignature(const std::string& secret, const std::string& text) {
    return engine::ToBase64(engine::HmacSha256(secret, text));
}

engine::HttpRequest SignedRequest(const std::string& host, const std::string& path,
                                  const std::string& keyID, const std::string& keySecret,
                                  std::string body) {
    // Has six digits in each case, so its length in the signed text, which has no separators, does
    // not vary.
    const std::string nonce = std::to_string(engine::Random::Range(100000, 999999));
    const std::string timestamp = std::to_string(PresetProperty::CurrentTimeIntervalSince1970());
    // Must cover the same strings that are sent below. The body is therefore signed before it is
    // moved into the request.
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

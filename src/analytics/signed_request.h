// Creates requests to the analytics service. Their headers contain the key ID, the time and a
// signature, which proves that the sender knows the secret key.
#pragma once

#include <string>

#include "engine/net/http.h"

namespace analytics {

// Returns the signature of a text: its HMAC-SHA256, in Base64. The text for a request consists of
// its method, path, key ID, nonce (a random number), timestamp and body, in this order.
std::string GenSignature(const std::string& secret, const std::string& text);

// Returns a signed POST request. `body` is JSON.
engine::HttpRequest SignedRequest(const std::string& host, const std::string& path,
                                  const std::string& keyID, const std::string& keySecret,
                                  std::string body);

}  // namespace analytics

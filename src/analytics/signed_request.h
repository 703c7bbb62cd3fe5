// Requests to the analytics services. Each contains the key ID, the time and a signature.
#pragma once

#include <string>

#include "engine/net/http.h"

namespace analytics {

// Returns the HMAC-SHA256 of the text in Base64. For a request, the text is its method, path, key
// ID, nonce, timestamp and body, in this order.
std::string GenSignature(const std::string& secret, const std::string& text);

// Returns a POST request with this JSON, a new nonce and the current time.
engine::HttpRequest SignedRequest(const std::string& host, const std::string& path,
                                  const std::string& keyID, const std::string& keySecret,
                                  std::string body);

}  // namespace analytics

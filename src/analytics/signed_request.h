// What the maker's analytics services ask of a request: who sends it, when, and proof that he has
// the key.
#pragma once

#include <string>

#include "engine/net/http.h"

namespace analytics {

// HMAC-SHA256 over method, path, key, nonce, timestamp and body, in Base64.
std::string GenSignature(const std::string& secret, const std::string& text);

// A POST of that JSON, with a nonce and the time of now.
engine::HttpRequest SignedRequest(const std::string& host, const std::string& path,
                                  const std::string& keyID, const std::string& keySecret,
                                  std::string body);

}  // namespace analytics

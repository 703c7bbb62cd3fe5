// Digests of strings, and bytes as hexadecimal digits or Base64.
//
//   ToHex(Md5("abc"));   // "900150983cd24fb0d6963f7d28e17f72"
#pragma once

#include <string>
#include <string_view>

namespace engine {

// Return the digest as bytes: 16 for MD5, 20 for SHA-1 and 32 for SHA-256.
std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);
// Returns the HMAC-SHA256 of the text, as 32 bytes.
std::string HmacSha256(std::string_view key, std::string_view text);

std::string ToHex(std::string_view bytes);  // lower case
std::string ToBase64(std::string_view bytes);
// Decodes Base64 with or without padding, also in the alphabet for URLs, which has - and _. Returns
// "" if the text is invalid.
std::string FromBase64(std::string text);

}  // namespace engine

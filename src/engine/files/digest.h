// Digests of texts and files, and bytes as letters.
//
//   ToHex(Md5("abc"));   // "900150983cd24fb0d6963f7d28e17f72"
#pragma once

#include <string>
#include <string_view>

namespace engine {

// As bytes: 16, 20 and 32 of them.
std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);
// HMAC-SHA256: only who knows the secret can make it.
std::string Sign(std::string_view secret, std::string_view text);

std::string ToHex(std::string_view bytes);  // in small letters
std::string ToBase64(std::string_view bytes);
// With padding or without, in the alphabet of addresses too; empty if it is neither.
std::string FromBase64(std::string text);

}  // namespace engine

// Password hashes, and signed tokens with three parts: header, claims and signature.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace server {

std::string RandomHex(std::size_t bytes = 16);

// Deliberately slow, so that guessing passwords from a stolen file takes long.
std::string HashPassword(const std::string& password, const std::string& salt);

std::string MakeToken(std::string_view claims, std::string_view key);
// Returns the token's claims, or nothing if the signature is wrong.
std::optional<std::string> ReadToken(std::string_view token, std::string_view key);

}  // namespace server

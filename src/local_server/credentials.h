// Hashes passwords, and creates and reads signed tokens (JSON Web Tokens).
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace server {

// Returns random bytes as hexadecimal digits.
std::string RandomHex(std::size_t bytes = 16);

// Returns the hash of a password. Takes long on purpose, so that the passwords in a stolen file are
// hard to guess.
std::string HashPassword(const std::string& password, const std::string& salt);

// Returns a token with these claims, a JSON object.
std::string MakeToken(std::string_view claims, std::string_view key);
// Returns the token's claims, or nothing if the signature is wrong.
std::optional<std::string> ReadToken(std::string_view token, std::string_view key);

}  // namespace server

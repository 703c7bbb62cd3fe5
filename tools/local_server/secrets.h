// Passwords as they are kept, and tokens that nobody else can make: three parts, the last of which
// signs the others.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace server {

std::string RandomHex(std::size_t bytes = 16);

// Slow on purpose: who steals the file has to guess each password for itself.
std::string HashPassword(const std::string& password, const std::string& salt);

std::string MakeToken(std::string_view claims, std::string_view key);
// What it claims; nothing when it is forged.
std::optional<std::string> ReadToken(std::string_view token, std::string_view key);

}  // namespace server

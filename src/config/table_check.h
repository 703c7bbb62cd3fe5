// Checks the table files against the rules in schema/tables.schema.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Configs {

// Reads the startup tables below a content folder. Returns all errors, with file, line and column.
std::vector<std::string> CheckTables(const std::filesystem::path& content);

}  // namespace Configs

// Holds the table files to what schema/tables.schema says of their columns.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Configs {

// Reads the tables of the start below a content folder. Gives every mistake with file, line and
// column.
std::vector<std::string> CheckTables(const std::filesystem::path& content);

}  // namespace Configs

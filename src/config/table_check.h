// Checks the CSV files of the config tables against schema/tables.schema. Used by ./dev tables
// check.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Configs {

// Checks all tables in a content folder that the game loads at the start. Returns the errors, with
// file and line.
std::vector<std::string> CheckTables(const std::filesystem::path& content);

}  // namespace Configs

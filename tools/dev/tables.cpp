/*
 * Checks the tables of a content folder, or prints rows of one table. Tables() chooses between the
 * two by the first word. The check gathers the messages of several checkers in one list before it
 * prints them, while the other path looks up the table by name and then reads its CSV file
 * directly.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cctype>

#include "command.h"
#include "config/csv.h"
#include "config/table.h"
#include "config/table_check.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "options.h"
#include "pack/content.h"
#include "pack/guide_targets.h"

namespace {

int Check(const std::string& folder) {
    const engine::Engine engine;
    std::vector<std::string> errors = Configs::CheckTables(folder);
    // ReadContent() also reports images, sounds, scenes and models that do not exist although a
    // table names them.
    const pack::Content content = pack::ReadContent(folder, {}, engine::GetFolders().package);
    // The content check covers other assets too, so only messages about files in the table folder
    // are kept.
    for (const auto* list : {&content.errors, &content.missing})
        for (const std::string& error : *list)
            if (error.starts_with("AssetRaw/DataTable/")) errors.push_back(error);
    // The sources of all panels are joined into one text, against which the targets of the guides
    // are checked. If no source is found, this check is skipped.
    std::string panels;
    for (const std::string& file : engine::ListFiles("src/ui/panels"))
        panels += engine::ReadFile(file).value;
    if (!panels.empty())
        for (std::string& error : pack::CheckGuideTargets(content, panels))
            errors.push_back(std::move(error));
    for (const std::string& error : errors) fmt::print("{}\n", error);
    if (errors.empty()) fmt::print("{}: no errors in the tables\n", folder);
    return errors.empty() ? 0 : 1;
}

// Simplifies a name, so that itemconf and item_conf also find ItemConf.
std::string Simplify(std::string name) {
    std::erase(name, '_');
    // The parameter is an unsigned char because tolower() is undefined for negative values other
    // than EOF.
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
    return name;
}

// Returns the first table whose simplified name is equal. Otherwise it prints the names that
// contain the given one and returns null: "item" is no table, but suggests ItemConf.
const Configs::TableInfo* Find(const std::string& name) {
    std::string similar;
    for (const Configs::Table* table : Configs::AllTables()) {
        if (Simplify(table->info.name) == Simplify(name)) return &table->info;
        if (Simplify(table->info.name).find(Simplify(name)) != std::string::npos)
            similar += fmt::format("  {}\n", table->info.name);
    }
    fmt::print(
        stderr, "There is no table {}. {}\n{}", name,
        similar.empty() ? "schema/tables.schema lists all tables." : "Similar names:", similar);
    return nullptr;
}

// Prints the row with this key, or all rows if the key is empty.
int Show(const std::string& name, const std::string& key) {
    const Configs::TableInfo* table = Find(name);
    if (!table) return 1;
    const auto text = engine::ReadFile("content/AssetRaw/DataTable/" + std::string(table->file));
    if (!text) {
        fmt::print(stderr, "There is no {}: the game does not load this table.\n", table->file);
        return 1;
    }
    Configs::CsvReader reader(*text);
    std::vector<std::string_view> cells;
    bool found = false;
    // The first call of Next() skips the header, so the loop only sees the rows below it.
    for (reader.Next(cells); reader.Next(cells);) {
        // Rows with an empty first cell are skipped even when all rows are printed. Keys are
        // compared as text, so "010001" does not find 10001.
        if (cells[0].empty() || (!key.empty() && cells[0] != key)) continue;
        if (found) fmt::print("\n");
        found = true;
        // Stops at the shorter of the two, because a row can have fewer or more cells than the
        // table has columns.
        for (std::size_t i = 0; i < cells.size() && i < table->columns.size(); ++i)
            fmt::print("{:<24} {}\n", table->columns[i].property, cells[i]);
    }
    if (!found) fmt::print(stderr, "{} has no row {}\n", table->file, key);
    return found ? 0 : 1;
}

constexpr const char* TablesUsage = R"(./dev tables check [FOLDER]        finds errors in the tables
./dev tables show ItemConf 10001   prints the row with this key, or all rows
)";

int Tables(const std::vector<std::string>& arguments) {
    std::vector<std::string> words;
    if (const std::string error = dev::ReadOptions(arguments, {}, &words); !error.empty())
        return dev::PrintUsage(error, TablesUsage);
    const auto argument = [&](std::size_t i, const char* defaultValue) {
        return i < words.size() ? words[i] : defaultValue;
    };
    if (argument(0, "") == "check") return Check(argument(1, "content"));
    // Without a table name, "show" falls through to the usage text.
    if (argument(0, "") == "show" && words.size() > 1) return Show(words[1], argument(2, ""));
    return dev::PrintUsage("", TablesUsage);
}
DEV_COMMAND("tables", "check [FOLDER] | show TABLE [KEY]: checks and prints the tables", Tables);

}  // namespace

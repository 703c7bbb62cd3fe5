#include <fmt/format.h>

#include <fstream>
#include <iterator>

#include "command.h"
#include "config/csv.h"
#include "config/table.h"
#include "config/table_check.h"

namespace {

int Check(const std::string& folder) {
    const std::vector<std::string> mistakes = Configs::CheckTables(folder);
    for (const std::string& mistake : mistakes) fmt::print("{}\n", mistake);
    if (mistakes.empty()) fmt::print("The tables of {} are all good\n", folder);
    return mistakes.empty() ? 0 : 1;
}

// One row, or all of them where no key is given.
int Show(const std::string& name, const std::string& key) {
    for (const Configs::Table* table : Configs::AllTables()) {
        if (table->info.name != name) continue;
        std::ifstream file("content/AssetRaw/DataTable/" + std::string(table->info.file));
        const std::string text(std::istreambuf_iterator<char>(file), {});
        Configs::CsvReader reader(text);
        std::vector<std::string_view> cells;
        bool found = false;
        for (reader.Next(cells); reader.Next(cells);) {
            if (cells[0].empty() || (!key.empty() && cells[0] != key)) continue;
            if (found) fmt::print("\n");
            found = true;
            for (std::size_t i = 0; i < cells.size() && i < table->info.columns.size(); ++i)
                fmt::print("{:<24} {}\n", table->info.columns[i].property, cells[i]);
        }
        if (!found) fmt::print(stderr, "{} has no row {}\n", table->info.file, key);
        return found ? 0 : 1;
    }
    fmt::print(stderr, "no table {}\n", name);
    return 1;
}

int Tables(const std::vector<std::string>& arguments) {
    const auto argument = [&](std::size_t i, const char* otherwise) {
        return i < arguments.size() ? arguments[i] : otherwise;
    };
    if (argument(0, "") == "check") return Check(argument(1, "content"));
    if (argument(0, "") == "show" && arguments.size() > 1)
        return Show(arguments[1], argument(2, ""));
    fmt::print(stderr, "./dev tables check [FOLDER]\n./dev tables show TABLE [KEY]\n");
    return 2;
}
DEV_COMMAND("tables", "check [FOLDER] | show TABLE [KEY]: the game's tables", Tables);

}  // namespace

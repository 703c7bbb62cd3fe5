#include "local_server/tables.h"

#include <fstream>
#include <stdexcept>

#include "local_server/content.h"

const Configs::Table& server::Load(const Configs::TableInfo& info) {
    // The table is never deleted, because callers keep pointers to its rows.
    auto& table = *new Configs::Table(info);
    std::ifstream file(InContent("AssetRaw/DataTable/" + std::string(info.file)), std::ios::binary);
    const std::string error = table.Load(std::string(std::istreambuf_iterator<char>(file), {}));
    if (!error.empty()) throw std::runtime_error(error);
    return table;
}

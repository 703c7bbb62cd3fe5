#include "local_server/tables.h"

#include <stdexcept>

#include "engine/files/files.h"
#include "local_server/content.h"

const Configs::Table& server::Load(const Configs::TableInfo& info) {
    // The table is never deleted, because callers keep pointers to its rows.
    auto& table = *new Configs::Table(info);
    const auto file = engine::ReadFile(InContent("AssetRaw/DataTable/" + std::string(info.file)));
    const std::string error = file ? table.Load(*file) : file.error;
    if (!error.empty()) throw std::runtime_error(error);
    return table;
}

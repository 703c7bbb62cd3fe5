// Reads and writes the tables of launch speeds as a binary file, in the format of
// engine/files/packed.h.
#include <boost/describe/class.hpp>

#include "engine/files/packed.h"
#include "match/tuning/height_speed_table.h"

namespace {

// The stored form of one table: its key and its two columns. The progress of the calculation has
// no field, because ToBinary() writes finished tables only.
struct PackedTable {
    Fix64 angle, startHeight;
    std::vector<Fix64> distances, speeds;
};
BOOST_DESCRIBE_STRUCT(PackedTable, (), (angle, startHeight, distances, speeds))

struct PackedTables {
    // The elements are optional, so a file can hold an empty one. LoadBinary() must test each
    // element before it reads its fields.
    std::vector<std::optional<PackedTable>> tables;
};
BOOST_DESCRIBE_STRUCT(PackedTables, (), (tables))

}  // namespace

std::vector<std::byte> HeightSpeedTableManager::ToBinary() const {
    PackedTables file;
    for (const HeightSpeedTableBuilder& table : tables_)
        if (table.IsDone())
            file.tables.push_back(
                PackedTable{table.Angle(), table.StartHeight(), table.distances, table.speeds});
    return engine::Pack(file);
}

std::string HeightSpeedTableManager::LoadBinary(std::span<const std::byte> bytes) {
    std::optional<PackedTables> file;
    if (std::string error = engine::Unpack(bytes, file); !error.empty()) return error;
    if (!file) return "the file contains no tables";
    // The tables are collected in a local vector and swapped in at the end, so that the error
    // returns above leave tables_ as it was. If a key occurs twice, Add() lets the later table
    // win.
    std::vector<HeightSpeedTableBuilder> tables;
    for (std::optional<PackedTable>& table : file->tables)
        if (table)
            Add(tables, {table->angle, table->startHeight, std::move(table->distances),
                         std::move(table->speeds)});
    tables_ = std::move(tables);
    return {};
}

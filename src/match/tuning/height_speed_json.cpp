// Reads and writes the tables of launch speeds as JSON, for people and other tools.
#include <boost/describe/class.hpp>

#include "core/utils/json_helper.h"
#include "match/tuning/height_speed_table.h"

namespace {

struct TableKey {
    Fix64 angle, startHeight;
};
BOOST_DESCRIBE_STRUCT(TableKey, (), (angle, startHeight))

struct TableBuilder {
    std::vector<Fix64> distances, speeds;
};
BOOST_DESCRIBE_STRUCT(TableBuilder, (), (distances, speeds))

struct TableEntry {
    // Angle and height form an object of their own here, while PackedTable in the binary format
    // keeps all four fields on one level.
    TableKey tableKey;
    TableBuilder tableBuilder;
};
BOOST_DESCRIBE_STRUCT(TableEntry, (), (tableKey, tableBuilder))

struct Tables {
    std::vector<TableEntry> tableEntries;
};
BOOST_DESCRIBE_STRUCT(Tables, (), (tableEntries))

}  // namespace

std::string HeightSpeedTableManager::ToJson() const {
    Tables text;
    // A table that is still being calculated is left out, because its remaining speeds are only
    // placeholders. Text written before AllBuildFinished() is true can therefore lack requested
    // tables.
    for (const HeightSpeedTableBuilder& table : tables_)
        if (table.IsDone())
            text.tableEntries.push_back(
                {{table.Angle(), table.StartHeight()}, {table.distances, table.speeds}});
    return JsonHelper::ToJson(text);
}

std::string HeightSpeedTableManager::LoadJson(std::string_view json) {
    auto text = JsonHelper::FromJson<Tables>(json, "launch-speed tables");
    if (!text) return text.error;
    std::vector<HeightSpeedTableBuilder> tables;
    // The names refer to the parts of each entry in text, so the columns are moved out instead of
    // copied. Add() drops an entry whose columns are empty or differ in length.
    for (auto& [key, table] : text->tableEntries)
        Add(tables,
            {key.angle, key.startHeight, std::move(table.distances), std::move(table.speeds)});
    tables_ = std::move(tables);
    return {};
}

/*
 * Reads the CSV files of the tables loaded at startup and collects a list of problems for the
 * person who edits them. Check() reads every such table first, which also fills the game's own
 * tables, because later checks follow references between tables and ask the generated managers.
 * Then it applies the schema's rules for keys, values and order, and last the rules written by
 * hand for items, equipment and drinks. The checks share the raw rows in files_ and append to
 * errors_, so one run can report many problems.
 */
#include "config/table_check.h"

#include <fmt/format.h>

#include <set>

#include "config/cell.h"
#include "config/csv.h"
#include "config/table.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/fashion.h"
#include "config/tables/item_conf.h"
#include "engine/files/files.h"
#include "engine/text/utf8.h"

namespace Configs {

namespace {

struct Row {
    int line;
    // Copies, because the views that the reader fills belong to objects that are local to Read().
    std::vector<std::string> cells;
};

struct File {
    const TableInfo* info;
    std::vector<Row> rows;

    // Searches by the property name of the schema, not by the heading in the CSV file. The
    // property must exist, since the search has no other end.
    std::size_t ColumnOf(std::string_view property) const {
        std::size_t i = 0;
        while (info->columns[i].property != property) ++i;
        return i;
    }
};

// Splits a cell into the values that the rules count and compare. A list gives one text for each
// element, and any other cell gives one value, or none if it is empty. Numbers from lists become
// text again, because ValuesIn() stores the known values as text.
std::vector<std::string> Values(const Column& column, const std::string& cell) {
    std::vector<std::string> values;
    switch (column.type) {
        case CellType::IntList:
            for (int value : Util::ParseIntList(cell)) values.push_back(std::to_string(value));
            break;
        case CellType::FloatList:
            for (float value : Util::ParseFloatList(cell))
                values.push_back(fmt::format("{}", value));
            break;
        case CellType::StringList:
            values = Util::ParseStringList(cell);
            break;
        default:
            if (!cell.empty()) values.push_back(cell);
    }
    return values;
}

class Checker {
  public:
    // Can be called once for each Checker, because returning the errors moves them out and the
    // rows stay in files_.
    std::vector<std::string> Check(const std::filesystem::path& content) {
        const std::filesystem::path folder = content / "AssetRaw/DataTable";
        if (!is_directory(folder)) return {folder.string() + ": folder not found"};
        // Tables with startup 0 are not read, so they have no entry in files_. CheckReference()
        // relies on this to recognize them.
        for (Table* table : AllTables())
            if (table->info.startup) Read(*table, folder / table->info.file);
        // Rows that could not be read are missing, so the checks below would report wrong errors.
        if (!errors_.empty()) return std::move(errors_);
        // CheckKeys() and CheckRow() may look up other tables in files_ during this loop, but only
        // ones that are already there, so the map does not change while it is iterated.
        for (const auto& [name, file] : files_) {
            CheckKeys(file);
            for (const Row& row : file.rows) CheckRow(file, row);
            for (std::size_t i = 0; i < file.info->columns.size(); ++i) CheckOrder(file, i);
        }
        CheckItems();
        CheckEquipment();
        CheckDrinks();
        return std::move(errors_);
    }

  private:
    template <class... Args>
    void Report(const File& file, int line, fmt::format_string<Args...> text, Args&&... args) {
        errors_.push_back(fmt::format("{}, line {}: {}", file.info->file, line,
                                      fmt::format(text, std::forward<Args>(args)...)));
    }

    // Stores the valid rows of one file and loads the same text into the game's table. An empty
    // file, invalid UTF-8 or a wrong heading ends the reading at once, because any further message
    // would only be a consequence. Faulty rows are reported one by one, and reading goes on.
    void Read(Table& table, const std::filesystem::path& path) {
        File& file = files_[table.info.name];
        file.info = &table.info;
        const std::string text = engine::ReadFile(path.string()).value;
        if (text.empty()) return Report(file, 1, "the file is missing or empty");
        if (const int line = engine::FindLineWithInvalidUtf8(text))
            return Report(file, line, "the file is not UTF-8: save it as UTF-8");

        const std::size_t columns = table.info.columns.size();
        CsvReader reader(text);
        std::vector<std::string_view> cells;
        // Consumes the line with the headings, so that the loop below sees only data rows.
        reader.Next(cells);
        // Columns are matched by position, so two swapped headings are an error even if both names
        // exist.
        for (std::size_t i = 0; i < columns; ++i)
            if (i >= cells.size() || cells[i] != table.info.columns[i].name)
                return Report(file, 1, "column {} must be named {}", i + 1,
                              table.info.columns[i].name);
        while (reader.Next(cells)) {
            // The order of these tests picks the most useful message: an open quotation mark can
            // also spoil the number of cells. Only rows with exactly one cell per column are
            // stored, so later checks can index cells by column number.
            if (reader.EndsInQuotes())
                Report(file, reader.Line(), "a quotation mark in this row is never closed");
            else if (cells[0].empty())
                Report(file, reader.Line(), "the row is ignored, because its first cell is empty");
            else if (cells.size() != columns)
                Report(file, reader.Line(), "{} cells, expected {}", cells.size(), columns);
            else
                file.rows.push_back({reader.Line(), {cells.begin(), cells.end()}});
        }
        // CheckOutfits() and CheckDrinks() read this loaded table through the managers, so it must
        // be filled before they run.
        if (const std::string problem = table.Load(text); !problem.empty())
            errors_.push_back(problem);
        // Done while reading, not with the later checks, because those parse lists with the
        // tolerant functions and would compare wrong numbers. An error here makes Check() stop
        // before them.
        for (const Row& row : file.rows) CheckLists(file, row);
    }

    // Reports invalid numbers in lists. The game does not notice them: it reads [1O,4.5] as 1, 45.
    void CheckLists(const File& file, const Row& row) {
        for (std::size_t i = 0; i < row.cells.size(); ++i) {
            const Column& column = file.info->columns[i];
            const bool isWhole = column.type == CellType::IntList;
            if ((!isWhole && column.type != CellType::FloatList) || row.cells[i] == "[]") continue;
            for (const std::string& element : Util::ParseStringList(row.cells[i])) {
                int whole = 0;
                float number = 0;
                // Only the success of the parsing matters. The parsed numbers are not used.
                if (isWhole ? ParseNumber(element, whole) : ParseNumber(element, number)) continue;
                Report(file, row.line,
                       "{} contains \"{}\", which is not a {}number or out of range", column.name,
                       element, isWhole ? "whole " : "");
            }
        }
    }

    // Checks that each lookup meant to find a single row has unique keys, and that the rows the
    // game requires exist.
    void CheckKeys(const File& file) {
        for (const Lookup& lookup : file.info->lookups) {
            if (lookup.many) continue;
            std::set<std::pair<std::string, std::string>> seen;
            for (const Row& row : file.rows) {
                const std::string& first = row.cells[static_cast<std::size_t>(lookup.first)];
                const std::string second =
                    lookup.second < 0 ? "" : row.cells[static_cast<std::size_t>(lookup.second)];
                // The key of ItemConf has two parts. In many rows, the second part is 0. The game
                // never searches for 0, so these rows are no duplicates.
                const bool none = lookup.second >= 0 && (second == "0" || second.empty());
                // The insertion fails if the pair was seen before. With the keys 5/2, 5/0, 5/2,
                // 5/0, only the third row is reported: the rows with 0 never reach the set.
                if (none || seen.insert({first, second}).second) continue;
                const auto name = [&](int column) {
                    return file.info->columns[static_cast<std::size_t>(column)].name;
                };
                if (lookup.second < 0)
                    Report(file, row.line, "duplicate {} {}", name(lookup.first), first);
                else
                    Report(file, row.line, "duplicate {} {} with {} {}", name(lookup.first), first,
                           name(lookup.second), second);
            }
        }
        // Required rows are searched in the first column, as text.
        const std::set<std::string>& keys =
            ValuesIn(file.info->name, file.info->columns[0].property);
        for (int key : file.info->requiredRows)
            if (!keys.contains(std::to_string(key)))
                Report(file, 1, "row {} is missing, but the game requires it", key);
    }

    // Applies the schema's rules for single values and lists. A column without a minimum has
    // minLength 0, which any number of values satisfies.
    void CheckRow(const File& file, const Row& row) {
        for (std::size_t i = 0; i < file.info->columns.size(); ++i) {
            const Column& column = file.info->columns[i];
            const std::vector<std::string> values = Values(column, row.cells[i]);
            if (*column.refersTo) CheckReference(file, row, column, values, column.refersTo);
            if (column.refersTo == std::string_view("ItemConf.Id"))
                CheckOutfits(file, row, column, values);
            if (values.size() < static_cast<std::size_t>(column.minLength))
                Report(file, row.line, "{} must have at least {} values", column.name,
                       column.minLength);
            if (!*column.sameLengthAs) continue;
            // Both cells are split by Values(), each by the type of its own column, so the lists
            // may hold different types.
            const std::size_t other = file.ColumnOf(column.sameLengthAs);
            if (Values(file.info->columns[other], row.cells[other]).size() != values.size())
                Report(file, row.line, "{} and {} must have the same length", column.name,
                       file.info->columns[other].name);
        }
    }

    // Reports the values that do not occur in the target column. The target is split at the dot:
    // "ItemConf.Id" gives the table ItemConf and the property Id. 0 and negative values are
    // accepted without a search.
    void CheckReference(const File& file, const Row& row, const Column& column,
                        const std::vector<std::string>& values, std::string_view refersTo) {
        const std::size_t dot = refersTo.find('.');
        const std::string table(refersTo.substr(0, dot));
        if (!files_.contains(table)) return;  // the game does not load this table
        const std::set<std::string>& known = ValuesIn(table, refersTo.substr(dot + 1));
        for (const std::string& value : values)
            if (value != "0" && value[0] != '-' && !known.contains(value))
                Report(file, row.line, "{} refers to {}, which does not exist in {}", column.name,
                       value, table);
    }

    // Reports goods and rewards that players can't wear, because the outfit page has no tab for
    // them.
    void CheckOutfits(const File& file, const Row& row, const Column& column,
                      const std::vector<std::string>& items) {
        using enum FashionPart;
        for (const std::string& id : items) {
            const ItemConf* item = ItemConfManager::Get(std::atoi(id.c_str()));
            // Unknown items are passed over here, because CheckRow() has already sent the same
            // values through CheckReference().
            if (!item || item->ItemType != SysItemType::Appearance) continue;
            const Fashion* outfit = FashionManager::Get(item->Value);
            if (outfit && outfit->Part != Hair && outfit->Part != Cloth && outfit->Part != Pants)
                Report(file, row.line,
                       "{} is {}, which players can't wear: choose hair, a top or bottoms",
                       column.name, id);
        }
    }

    void CheckOrder(const File& file, std::size_t number) {
        const Column& column = file.info->columns[number];
        if (!column.isConsecutive && !column.isAscending) return;
        // The start value makes the first row follow the same rule as the others: consecutive
        // values must begin with 1, and ascending ones may begin with 0.
        long previous = column.isConsecutive ? 0 : -1;
        for (const Row& row : file.rows) {
            const long value = std::atol(row.cells[number].c_str());
            if (column.isConsecutive && value != previous + 1)
                Report(file, row.line, "{} is {}, expected {}", column.name, value, previous + 1);
            // Equal neighbours are allowed.
            if (column.isAscending && value < previous)
                Report(file, row.line, "{} is {}, lower than in the previous row", column.name,
                       value);
            // Continues from the value found, not the expected one, so a gap is reported once: for
            // 1, 2, 4, 5 only the 4 is an error.
            previous = value;
        }
    }

    // Checks the references in ItemConf to other tables. The type of an item decides to which table
    // its references belong.
    void CheckItems() {
        struct Kind {
            SysItemType type;
            const char* column;
            const char* refersTo;
        };
        using enum SysItemType;
        // Columns are given by property name. A type may occur more than once, and then all its
        // references are checked: the value of a Title must exist in both Title and TitleConf.
        static constexpr Kind kinds[] = {
            {Equip, "Id", "Equip1.Id"},          {Box, "Id", "Box.Id"},
            {Appearance, "Value", "Fashion.Id"}, {EquipFragment, "Value", "Equip1.Id"},
            {Title, "Value", "Title.Id"},        {Title, "Value", "TitleConf.Id"},
            {Avatar, "Value", "AvatarConf.Id"},  {Consumables, "Value", "Consumable.Id"},
            {Coach, "Value", "Coach.Id"},        {CoachCollect, "Value", "CoachCollect.Id"},
        };
        const File& items = files_["ItemConf"];
        const std::size_t type = items.ColumnOf("ItemType");
        for (const Row& row : items.rows)
            for (const Kind& kind : kinds)
                if (std::atoi(row.cells[type].c_str()) == static_cast<int>(kind.type)) {
                    const std::size_t column = items.ColumnOf(kind.column);
                    CheckReference(items, row, items.info->columns[column], {row.cells[column]},
                                   kind.refersTo);
                }
    }

    // Reports equipment without levels, which would give its owner no power. Its part decides which
    // table contains its levels.
    void CheckEquipment() {
        static constexpr std::pair<EquipPart, const char*> levels[] = {
            {EquipPart::Racket, "EquipUpgrade1.Eid"},
            {EquipPart::Shoes, "EquipUpgrade1.Eid"},
            {EquipPart::Bottle, "BottleUpgradeConf.EquipId"},
            {EquipPart::ProteinPowder, "ProteinPowderUpgradeConf.EquipId"},
        };
        const File& equipment = files_["Equip1"];
        const std::size_t id = equipment.ColumnOf("Id"), part = equipment.ColumnOf("Part");
        // Requires only that the equipment's id occurs in the table of levels, not that all levels
        // are there.
        for (const Row& row : equipment.rows)
            for (const auto& [kind, table] : levels)
                if (std::atoi(row.cells[part].c_str()) == static_cast<int>(kind))
                    CheckReference(equipment, row, equipment.info->columns[id], {row.cells[id]},
                                   table);
    }

    // Reports missing levels of drinks, whose upgrade the server would refuse, and levels without a
    // skill, which would have no effect in matches.
    void CheckDrinks() {
        const File& drinks = files_["Consumable"];
        const std::size_t id = drinks.ColumnOf("Id"), maxLv = drinks.ColumnOf("MaxLv");
        for (const Row& row : drinks.rows) {
            const int drink = std::atoi(row.cells[id].c_str());
            const int last = std::atoi(row.cells[maxLv].c_str());
            // Counts up to the first missing level, so each drink gives at most one error. With
            // MaxLv 3 and rows for levels 1 and 2, the loop stops at 3 and reports it. With MaxLv
            // 0 it reports nothing.
            int level = 1;
            while (level <= last && ConsumableUpgradeManager::GetByConsumableIdLv(drink, level))
                ++level;
            if (level <= last)
                Report(drinks, row.line,
                       "MaxLv is {}, but level {} is missing in ConsumableUpgrade", last, level);
        }
        const File& levels = files_["ConsumableUpgrade"];
        for (const Row& row : levels.rows) {
            // SkillId() is a function of the loaded row and not a cell, so the row is fetched from
            // the game's table by its key.
            const auto* level = ConsumableUpgradeManager::Get(std::atoi(row.cells[0].c_str()));
            CheckReference(levels, row, levels.info->columns[0], {std::to_string(level->SkillId())},
                           "Skill.Id");
        }
    }

    // Returns the distinct cells of a column. They are collected at the first request and reused
    // afterwards, so all rows must have been read before. Whole cells are stored, so the elements
    // of a list are not found separately.
    const std::set<std::string>& ValuesIn(const std::string& table, std::string_view property) {
        const auto [known, fresh] =
            valuesByColumn_.try_emplace(table + "." + std::string(property));
        const File& file = files_[table];
        const std::size_t column = file.ColumnOf(property);
        if (fresh)
            for (const Row& row : file.rows) known->second.insert(row.cells[column]);
        return known->second;
    }

    // By table name. Indexing with an unknown name adds an entry whose info is null, so use only
    // tables that were read, or test with contains() first.
    std::map<std::string, File> files_;
    // By "Table.Property". A map does not move its entries, so the references that ValuesIn()
    // returns stay valid when more columns are added.
    std::map<std::string, std::set<std::string>> valuesByColumn_;
    std::vector<std::string> errors_;
};

}  // namespace

std::vector<std::string> CheckTables(const std::filesystem::path& content) {
    return Checker().Check(content);
}

}  // namespace Configs

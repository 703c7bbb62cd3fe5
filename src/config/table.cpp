/*
 * Fills and searches tables whose row type is known only from `info`, which gives the type and
 * byte offset of each column, the lookups and the functions that create and complete records.
 * Load() starts new contents, writes the cells of each row directly into a record and then adds
 * the record to every lookup. A lookup leads from a key to a position, and from there to a row or
 * a list of rows. Lookup 0 must exist, because AllRows() takes its rows from there.
 */
#include "config/table.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <unordered_map>

#include "config/cell.h"
#include "config/csv.h"

namespace Configs {

namespace {

// T must be the real type of the field at this offset; nothing checks it.
template <class T>
T& Field(void* record, const Column& column) {
    return *reinterpret_cast<T*>(static_cast<char*>(record) + column.offset);
}

template <class T>
bool ReadNumber(std::string_view cell, void* record, const Column& column) {
    T number = 0;
    // An empty cell is valid and gives 0.
    if (!cell.empty() && !ParseNumber(cell, number)) return false;
    // Copies the bytes instead of assigning an int, because the field may be an enum.
    std::memcpy(static_cast<char*>(record) + column.offset, &number, sizeof number);
    return true;
}

bool ReadCell(std::string_view cell, void* record, const Column& column) {
    switch (column.type) {
        case CellType::Int:
            return ReadNumber<int>(cell, record, column);
        case CellType::Long:
            return ReadNumber<std::int64_t>(cell, record, column);
        case CellType::Ulong:
            return ReadNumber<std::uint64_t>(cell, record, column);
        case CellType::Ushort:
            return ReadNumber<std::uint16_t>(cell, record, column);
        case CellType::Float:
            return ReadNumber<float>(cell, record, column);
        case CellType::Bool:
            // Only the exact text "true" counts; "TRUE" and "1" give false.
            Field<bool>(record, column) = cell == "true";
            break;
        case CellType::String:
            Field<std::string>(record, column) = cell;
            break;
        case CellType::IntList:
            Field<std::vector<int>>(record, column) = Util::ParseIntList(cell);
            break;
        case CellType::FloatList:
            Field<std::vector<float>>(record, column) = Util::ParseFloatList(cell);
            break;
        case CellType::StringList:
            Field<std::vector<std::string>>(record, column) = Util::ParseStringList(cell);
            break;
    }
    return true;
}

template <class T>
std::uint64_t NumberOf(const void* record, const Column& column) {
    T number;
    std::memcpy(&number, static_cast<const char*>(record) + column.offset, sizeof number);
    return static_cast<std::uint64_t>(number);
}

// Reads just as many bytes as the field has, so that no neighbouring field gets into the key.
std::uint64_t KeyOf(const void* record, const Column& column) {
    switch (column.type) {
        case CellType::Ushort:
            return NumberOf<std::uint16_t>(record, column);
        case CellType::Bool:
            return NumberOf<bool>(record, column);
        case CellType::Long:
        case CellType::Ulong:
            return NumberOf<std::uint64_t>(record, column);
        default:
            return NumberOf<int>(record, column);
    }
}

const std::string& StringOf(const void* record, const Column& column) {
    return *reinterpret_cast<const std::string*>(static_cast<const char*>(record) + column.offset);
}

}  // namespace

struct Table::Contents {
    // Finds rows by a key, which consists of the values of one or two columns. Each key has an
    // index in the lists below. `texts` contains the indexes of keys that are strings. For keys
    // that are numbers, Contents::numbers contains them.
    struct Index {
        // The keys are views of string fields in the records, so the records must stay in place
        // and these fields unchanged.
        std::unordered_map<std::string_view, std::uint32_t> texts;
        // The rows of each key. `records` is used if each key has only one row, `lists` if a key
        // can have several.
        Records records;
        std::vector<Records> lists;
    };

    // The contents before the last Load(). They are never freed, because callers may use their
    // rows.
    Contents* older;
    std::shared_ptr<void> records;
    // Has an element for each lookup, even one with string keys, so that a lookup has the same
    // number here and in `indexes`.
    std::vector<NumberIndex> numbers;
    std::vector<Index> indexes;
};

void Table::Clear() {
    const std::size_t lookups = info.lookups.size();
    contents_ = new Contents{
        contents_, {}, std::vector<NumberIndex>(lookups), std::vector<Contents::Index>(lookups)};
    // Must follow each change of contents_, because FindRows() uses positions from numbers_ to
    // read lists in contents_.
    numbers_ = contents_->numbers.data();
}

void Table::AddToLookup(const void* record, std::size_t lookup) {
    const auto [many, first, second] = info.lookups[lookup];
    Contents::Index& index = contents_->indexes[lookup];
    // The position that the key gets if it is new. Getting a different one back below means that
    // the key already exists.
    const auto newPosition =
        static_cast<std::uint32_t>(many ? index.lists.size() : index.records.size());
    const Column& column = info.columns[static_cast<std::size_t>(first)];
    std::uint32_t position;
    if (column.type == CellType::String) {
        position = index.texts.try_emplace(StringOf(record, column), newPosition).first->second;
    } else {
        std::uint64_t key = KeyOf(record, column);
        // The first column fills the upper 32 bits: 7 and 3 become 7 * 4294967296 + 3 =
        // 30064771075. Without the cast, a negative second value would overwrite the upper half
        // with ones.
        if (second >= 0)
            key = key << 32 | static_cast<std::uint32_t>(
                                  KeyOf(record, info.columns[static_cast<std::size_t>(second)]));
        position = contents_->numbers[lookup].Insert(key, record, newPosition);
    }
    if (many) {
        if (position == newPosition) index.lists.emplace_back();
        index.lists[position].push_back(record);
    } else if (position == newPosition) {
        index.records.push_back(record);
    } else {
        index.records[position] = record;  // replaces the earlier row with this key
    }
}

// An error ends the loading at once. The rows before it can already be found by then, and the
// previous contents are no longer searched.
std::string Table::Load(std::string_view text) {
    Clear();
    // An upper limit for the number of rows, since each takes at least one line. `record` moves on
    // without a check, so there must be enough records.
    const auto lines = static_cast<std::size_t>(std::count(text.begin(), text.end(), '\n')) + 1;
    contents_->records = info.makeRecords(lines);
    contents_->numbers[0].Reserve(lines);

    CsvReader reader(text);
    std::vector<std::string_view> cells;
    // The names are not compared with info.columns. Cells are matched by position, so both must
    // have the same order.
    reader.Next(cells);  // skips the line with the column names
    char* record = static_cast<char*>(contents_->records.get());
    while (reader.Next(cells)) {
        // Skips blank lines and rows without a first cell. Next() delivers at least one cell, so
        // cells[0] exists.
        if (cells[0].empty()) continue;
        for (std::size_t i = 0; i < info.columns.size(); ++i) {
            if (i >= cells.size())
                return fmt::format("{}, line {}: the row has no cell for column {}", info.file,
                                   reader.Line(), info.columns[i].name);
            if (!ReadCell(cells[i], record, info.columns[i]))
                return fmt::format("{}, line {}, column {}: \"{}\" is not a number or out of range",
                                   info.file, reader.Line(), info.columns[i].name, cells[i]);
        }
        // Comes before the lookups, so a rejected row can't be found.
        if (!info.loadAfter(record))
            return fmt::format("{}, line {}: related lists have different lengths", info.file,
                               reader.Line());
        for (std::size_t i = 0; i < info.lookups.size(); ++i) AddToLookup(record, i);
        record += info.recordSize;
    }
    return {};
}

// Meant for lookups by a string with one row per key. In a lookup by number, `texts` is empty and
// the result is null.
const void* Table::FindRow(int lookup, std::string_view key) const {
    if (!contents_) return nullptr;
    const Contents::Index& index = contents_->indexes[static_cast<std::size_t>(lookup)];
    const auto found = index.texts.find(key);
    return found == index.texts.end() ? nullptr : index.records[found->second];
}

// The lookup must be one that allows several rows per key, and a key of two columns must be
// combined as in AddToLookup().
const Table::Records* Table::FindRows(int lookup, std::uint64_t key) const {
    const NumberIndex::Entry* entry = numbers_ ? numbers_[lookup].Find(key) : nullptr;
    return entry ? &contents_->indexes[static_cast<std::size_t>(lookup)].lists[entry->position]
                 : nullptr;
}

const Table::Records& Table::AllRows() const {
    static const Records none;
    // If a key of lookup 0 occurs twice, the list has one row for it: the later row, at the place
    // of the earlier one.
    return contents_ ? contents_->indexes[0].records : none;
}

}  // namespace Configs

// The shared code of the config tables. The build generates a struct and a class for each table
// from schema/tables.schema. To use a table, include its generated header:
//
//   #include "config/tables/item_conf.h"
//   ItemConfManager::Get(10001)->Name
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "config/number_index.h"

namespace Configs {

enum class CellType : std::uint8_t {
    Int,
    Long,
    Ulong,
    Ushort,
    Float,
    Bool,
    String,
    IntList,
    FloatList,
    StringList
};

struct Column {
    const char* name;  // as written in the first line of the CSV file
    const char* property;
    CellType type;
    std::uint32_t offset;  // position of the field in the row's struct, in bytes

    // The fields from here on are rules for the values of the column. `./dev tables check` checks
    // them.
    const char* refersTo = "";  // the column that must contain each value, such as "ItemConf.Id"
    const char* sameLengthAs = "";  // another list in the same row that must have the same length
    int minLength = 0;              // minimum length of the list
    bool isConsecutive = false;     // the values must be 1, 2, 3...
    bool isAscending = false;
};

struct Lookup {
    bool many;        // true: several rows can have the same key
    int first;        // index of the column that contains the key
    int second = -1;  // index of the column with the second part of the key; -1: none
};

struct TableInfo {
    const char* name;
    const char* file;
    int startup;  // order of loading when the game starts, from 1; 0: not loaded
    std::span<const Column> columns;
    std::span<const Lookup> lookups;  // the first lookup finds rows by the key of the table
    std::span<const int> requiredRows;
    std::size_t recordSize;
    std::shared_ptr<void> (*makeRecords)(std::size_t count);
    bool (*loadAfter)(void* record);
};

// Stores the rows of a table, and finds them by key. Rows are never freed, so pointers to them stay
// valid even if the table is loaded again.
class Table {
  public:
    using Records = std::vector<const void*>;

    constexpr explicit Table(const TableInfo& info) : info(info) {}

    std::string Load(std::string_view text);
    void Clear();
    const void* FindRow(int lookup, std::uint64_t key) const {
        const NumberIndex::Entry* entry = numbers_ ? numbers_[lookup].Find(key) : nullptr;
        return entry ? entry->record : nullptr;
    }
    const void* FindRow(int lookup, std::string_view key) const;
    const Records* FindRows(int lookup, std::uint64_t key) const;
    // Returns the rows in the order of the file. If several rows have the same key, returns only
    // the last one, at the place of the first.
    const Records& AllRows() const;

    const TableInfo& info;

  private:
    struct Contents;

    void AddToLookup(const void* record, std::size_t lookup);

    Contents* contents_ = nullptr;
    // An array with one index for each lookup. It belongs to contents_.
    const NumberIndex* numbers_ = nullptr;
};

// Returns all tables, in the order of the schema.
std::span<Table* const> AllTables();

// The rows that have the same value in a column, in the order of the file. Converts to false if
// there are none.
template <class Record>
class Rows {
  public:
    class Iterator {
      public:
        using iterator_category = std::input_iterator_tag;
        using value_type = const Record*;
        using difference_type = std::ptrdiff_t;
        using pointer = const value_type*;
        using reference = value_type;

        explicit Iterator(const void* const* at) : at_(at) {}
        const Record* operator*() const { return static_cast<const Record*>(*at_); }
        Iterator& operator++() {
            ++at_;
            return *this;
        }
        Iterator operator++(int) { return Iterator(at_++); }
        bool operator==(const Iterator&) const = default;

      private:
        const void* const* at_;
    };

    explicit Rows(const Table::Records* rows) {
        if (rows) rows_ = *rows;
    }

    explicit operator bool() const { return !rows_.empty(); }
    std::size_t size() const { return rows_.size(); }
    const Record* operator[](std::size_t i) const { return static_cast<const Record*>(rows_[i]); }
    const Record* back() const { return (*this)[size() - 1]; }
    Iterator begin() const { return Iterator(rows_.data()); }
    Iterator end() const { return Iterator(rows_.data() + rows_.size()); }

  private:
    std::span<const void* const> rows_;
};

// The base of the generated table classes, such as ItemConfManager. The generated classes add one
// function for each lookup in the schema.
template <class Manager, class Record, class Key>
class TableClass {
  public:
    // Replaces all rows with those of a CSV text. Returns an empty string, or an error with file,
    // line, column and cell. After an error, the table contains only the rows before the faulty
    // one.
    [[nodiscard]] static std::string Load(std::string_view text) {
        return Manager::table.Load(text);
    }
    static void Clear() { Manager::table.Clear(); }

    // Returns null if no row has this key.
    static const Record* Get(Key key) { return FindRow(0, key); }

    // Calls the function with each row. If the function returns true, stops.
    template <class Iter>
    static void ForEach(Iter&& iter) {
        for (const Record* record : Rows<Record>(&Manager::table.AllRows())) {
            if constexpr (std::is_void_v<decltype(iter(record))>)
                iter(record);
            else if (iter(record))
                return;
        }
    }

    static int GetLength() { return static_cast<int>(Manager::table.AllRows().size()); }

  protected:
    template <class... Keys>
    static const Record* FindRow(int lookup, Keys... keys) {
        return static_cast<const Record*>(Manager::table.FindRow(lookup, CombineKeys(keys...)));
    }
    template <class... Keys>
    static Rows<Record> FindRows(int lookup, Keys... keys) {
        return Rows<Record>(Manager::table.FindRows(lookup, CombineKeys(keys...)));
    }

  private:
    static std::string_view CombineKeys(std::string_view key) { return key; }
    template <class T>
    static std::uint64_t CombineKeys(T key) {
        return static_cast<std::uint64_t>(key);
    }
    template <class First, class Second>
    static std::uint64_t CombineKeys(First first, Second second) {
        return static_cast<std::uint64_t>(first) << 32 | static_cast<std::uint32_t>(second);
    }
};

// A row type with a function LoadAfter(). The table calls it after reading a row, to calculate
// further values from the columns. It returns false if the lengths of the row's lists do not match.
template <class Record>
concept IConfigLoadAfter = requires(Record record) {
    { record.LoadAfter() } -> std::same_as<bool>;
};

// MakeRecords() and LoadAfter() create and complete the rows of a table. The generated code stores
// them in the TableInfo of each table.
template <class Record>
std::shared_ptr<void> MakeRecords(std::size_t count) {
    return std::make_shared<Record[]>(count);
}
template <class Record>
bool LoadAfter([[maybe_unused]] void* record) {
    if constexpr (IConfigLoadAfter<Record>) return static_cast<Record*>(record)->LoadAfter();
    return true;
}

}  // namespace Configs

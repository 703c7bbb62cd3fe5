// The game's tables. Their structs, classes and lookups are generated from schema/tables.schema.
// Include the header of the table that you need:
//
//   #include "config/tables/item_conf.h"
//   ItemConfManager::Get(10001)->Name
//
// This file contains what all tables share.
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
    const char* name;  // in the header of the file
    const char* property;
    CellType type;
    std::uint32_t offset;  // in the record

    // Rules for the checker; see table_check.h.
    const char* refersTo = "";      // a column of another table, such as "ItemConf.Id"
    const char* sameLengthAs = "";  // a list that must have the same length
    int minLength = 0;              // minimum length of the list
    bool isConsecutive = false;     // the values must be 1, 2, 3...
    bool isAscending = false;
};

struct Lookup {
    bool many;
    int first;        // column
    int second = -1;  // -1: there is only one column
};

struct TableInfo {
    const char* name;
    const char* file;
    int startup;  // position in the loading order; 0: not loaded at the start
    std::span<const Column> columns;
    std::span<const Lookup> lookups;  // the first one is the key
    std::span<const int> requiredRows;
    std::size_t recordSize;
    std::shared_ptr<void> (*makeRecords)(std::size_t count);
    bool (*loadAfter)(void* record);
};

// The rows of one table, of any type. Rows and lists are never freed, so callers can keep
// pointers to them, even after the table was loaded again.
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
    // Returns one row for each key, in the order in which the keys first appear.
    const Records& AllRows() const;

    const TableInfo& info;

  private:
    struct Contents;

    void AddToLookup(const void* record, std::size_t lookup);

    Contents* contents_ = nullptr;
    const NumberIndex* numbers_ = nullptr;  // of contents_, one index for each lookup
};

// Returns all tables, in the order of the schema.
std::span<Table* const> AllTables();

// The rows that share a value, in the order of the file. Converts to false if there are none.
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
        Iterator& operator++() { return ++at_, *this; }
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

// The functions that every generated table class has, in addition to its own lookups.
template <class Manager, class Record, class Key>
class TableClass {
  public:
    // Replaces the rows with those of a CSV text. Returns an empty string, or the error with file,
    // line, column and cell. Rows before the error are kept.
    [[nodiscard]] static std::string Load(std::string_view text) {
        return Manager::table.Load(text);
    }
    static void Clear() { Manager::table.Clear(); }

    // Returns null if no row has this key.
    static const Record* Get(Key key) { return FindRow(0, key); }

    // Calls the function with each row until it returns true. It may also return nothing.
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

// A row that calculates further values from its columns, before it is added to the lookups.
// LoadAfter() returns false if the columns do not match.
template <class Record>
concept IConfigLoadAfter = requires(Record record) {
    { record.LoadAfter() } -> std::same_as<bool>;
};

// Used by the generated code.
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

// The server's own copy of the config tables. It is independent of a client in the same program,
// which can load its tables at any time.
#pragma once

#include "config/table.h"

namespace server {

const Configs::Table& Load(const Configs::TableInfo& info);

template <class Manager>
const Configs::Table& TableOf() {
    static const Configs::Table& table = Load(Manager::table.info);
    return table;
}

template <class Manager, class Record, class Key>
Record RecordOf(const Configs::TableClass<Manager, Record, Key>&);
template <class Manager>
using Record = decltype(RecordOf(std::declval<Manager>()));

// Returns the row of a config table that has this key, or null.
template <class Manager>
const Record<Manager>* Row(std::uint64_t key) {
    return static_cast<const Record<Manager>*>(TableOf<Manager>().FindRow(0, key));
}
// Returns the row of a config table for an item and its level, or for a coach and its stars. Such
// tables have a second index, whose keys combine both numbers.
template <class Manager>
const Record<Manager>* LevelRow(int id, int level) {
    const auto key = static_cast<std::uint64_t>(id) << 32 | static_cast<std::uint32_t>(level);
    return static_cast<const Record<Manager>*>(TableOf<Manager>().FindRow(1, key));
}
// Returns the row with the price of the next level. Returns null if the item has reached its last
// level.
template <class Manager>
const Record<Manager>* UpgradeRow(int id, int level) {
    return LevelRow<Manager>(id, level + 1) ? LevelRow<Manager>(id, level) : nullptr;
}
template <class Manager>
Configs::Rows<Record<Manager>> Rows() {
    return Configs::Rows<Record<Manager>>(&TableOf<Manager>().AllRows());
}
// Returns the first row of a config table that passes the test, or null.
template <class Manager, class Test>
const Record<Manager>* First(Test&& test) {
    for (const Record<Manager>* row : Rows<Manager>())
        if (test(*row)) return row;
    return nullptr;
}

}  // namespace server

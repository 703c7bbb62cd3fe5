// The server's own copy of the game's tables, so that a client in the same program can load his
// whenever he likes.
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

// Null when there is none with that key.
template <class Manager>
const Record<Manager>* Row(std::uint64_t key) {
    return static_cast<const Record<Manager>*>(TableOf<Manager>().One(0, key));
}
// What a thing has at that level, or a coach with so many stars: the tables that tell of such steps
// are looked up by both numbers.
template <class Manager>
const Record<Manager>* Step(int thing, int level) {
    const auto key = static_cast<std::uint64_t>(thing) << 32 | static_cast<std::uint32_t>(level);
    return static_cast<const Record<Manager>*>(TableOf<Manager>().One(1, key));
}
// Likewise with the price of the next step; null at the last one.
template <class Manager>
const Record<Manager>* StepUp(int thing, int level) {
    return Step<Manager>(thing, level + 1) ? Step<Manager>(thing, level) : nullptr;
}
template <class Manager>
Configs::Rows<Record<Manager>> All() {
    return Configs::Rows<Record<Manager>>(&TableOf<Manager>().All());
}
// The first row that passes, or null.
template <class Manager, class Test>
const Record<Manager>* First(Test&& test) {
    for (const Record<Manager>* row : All<Manager>())
        if (test(*row)) return row;
    return nullptr;
}

}  // namespace server

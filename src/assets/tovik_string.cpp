/*
 * Keeps one table from hash to text for the whole program and searches the texts in it. Add()
 * fills the table, and a TovikString holds just the key and reads its text back through GetText().
 * Initialize() and Dispose() count the users of the table, which is emptied when the last one
 * leaves.
 */
#include "assets/tovik_string.h"

#include "assets/xx_hash.h"

namespace {

struct Store {
    int users = 0;
    std::unordered_map<std::uint64_t, std::string> hashToString;
};

Store& GetStore() {
    static Store store;
    return store;
}

int Offset(std::size_t found) {
    return found == std::string_view::npos ? -1 : static_cast<int>(found);
}

}  // namespace

void UnsafeTextStore::Initialize() {
    if (GetStore().users++ > 0) return;
    // Replaces the whole table, so strings added before the first Initialize() are lost. Both keys
    // of the empty string are present from the start.
    GetStore().hashToString = {{0, ""}, {emptyHash, ""}};
    GetStore().hashToString.reserve(512);
}

void UnsafeTextStore::Dispose() {
    Store& store = GetStore();
    // With two users the first call leaves 1 and keeps the strings. Extra calls cannot make the
    // count negative.
    if (store.users > 0 && --store.users == 0) store.hashToString.clear();
}

std::uint64_t UnsafeTextStore::Add(std::string_view text) {
    return text.empty() ? 0 : Add(FixedString512(text));
}

std::uint64_t UnsafeTextStore::Add(const FixedString512& text) {
    const std::uint64_t key = GetHash(text);
    // The text is copied just for a new key. If two texts had the same hash, the first would stay.
    const auto [entry, isNew] = GetStore().hashToString.try_emplace(key);
    if (isNew) entry->second = text.View();
    return key;
}

std::uint64_t UnsafeTextStore::GetHash(const FixedString512& text) {
    return XXHash::Hash64(text);
}

std::string_view UnsafeTextStore::GetText(std::uint64_t key) {
    const auto found = GetStore().hashToString.find(key);
    // The view points into the table and is valid until the last Dispose().
    return found == GetStore().hashToString.end() ? std::string_view() : found->second;
}

bool UnsafeTextStore::Contains(std::uint64_t key) {
    return GetStore().hashToString.contains(key);
}

int TovikString::IndexOf(std::string_view text) const {
    return value ? Offset(Value().find(text)) : -1;
}

int TovikString::LastIndexOf(std::string_view text) const {
    return value ? Offset(Value().rfind(text)) : -1;
}

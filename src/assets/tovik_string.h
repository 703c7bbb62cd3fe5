// TovikString represents a string by its 64-bit hash, so that it is fast to compare, copy and hash.
// UnsafeTextStore stores the text of each string once, until the last asset database is destroyed.
#pragma once

#include <cstdint>
#include <string_view>

#include "assets/fixed_string.h"

class UnsafeTextStore {
  public:
    static constexpr std::uint64_t emptyHash = 0xEF46DB3751D8E999;  // the hash of an empty string

    // Call Dispose() once for each call of Initialize(). The last Dispose() deletes all strings.
    static void Initialize();
    static void Dispose();

    // Stores a string and returns its hash, which is its key. Returns 0 for an empty string. Long
    // strings are cut to the capacity of FixedString512.
    static std::uint64_t Add(std::string_view text);
    static std::uint64_t Add(const FixedString512& text);
    static std::uint64_t GetHash(const FixedString512& text);
    // Returns the string of a key, or an empty string if the key is unknown.
    static std::string_view GetText(std::uint64_t key);
    static bool Contains(std::uint64_t key);
};

class TovikString {
  public:
    TovikString() = default;
    explicit TovikString(std::string_view text) : value(UnsafeTextStore::Add(text)) {}
    template <std::size_t Size>
    TovikString(const FixedString<Size>& text)
        : value(UnsafeTextStore::Add(FixedString512(text.View()))) {}

    // Returns the key with which a string can be found. Does not store the string.
    static TovikString ForLookup(std::string_view text) {
        TovikString key;
        key.value = UnsafeTextStore::GetHash(text);
        return key;
    }

    std::uint64_t value = 0;

    std::string_view Value() const { return UnsafeTextStore::GetText(value); }
    std::string ToString() const { return std::string(Value()); }
    std::size_t Length() const { return Value().size(); }
    // Returns true for both keys of an empty string: 0 and emptyHash.
    bool IsEmpty() const { return value == 0 || value == UnsafeTextStore::emptyHash; }
    bool IsValid() const { return UnsafeTextStore::Contains(value); }

    bool StartsWith(std::string_view text) const { return value && Value().starts_with(text); }
    bool EndsWith(std::string_view text) const { return value && Value().ends_with(text); }
    // Return offsets in bytes, or -1 if the text is not found.
    int IndexOf(std::string_view text) const;
    int LastIndexOf(std::string_view text) const;

    // Compares only the hashes, without storing the text.
    bool Equals(std::string_view text) const { return value == UnsafeTextStore::GetHash(text); }
    friend bool operator==(TovikString a, TovikString b) {
        return a.value == b.value || (a.IsEmpty() && b.IsEmpty());
    }
    int GetHashCode() const { return static_cast<int>(value ^ value >> 32); }
};

template <>
struct std::hash<TovikString> {
    std::size_t operator()(TovikString key) const { return key.IsEmpty() ? 0 : key.value; }
};

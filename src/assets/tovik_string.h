// Strings as 64-bit keys, which are fast to compare, copy and hash. Each string is stored once, for
// as long as an asset database exists.
#pragma once

#include <cstdint>
#include <string_view>

#include "assets/fixed_string.h"

class UnsafeTextStore {
  public:
    static constexpr std::uint64_t emptyHash = 0xEF46DB3751D8E999;  // of no bytes

    // Each Initialize() needs one Dispose(). The last Dispose() deletes all strings.
    static void Initialize();
    static void Dispose();

    // Returns the key of a string, or 0 if it is empty. Strings are cut to the size of
    // FixedString512.
    static std::uint64_t Add(std::string_view text);
    static std::uint64_t Add(const FixedString512& text);
    static std::uint64_t GetHash(const FixedString512& text);
    // Returns an empty string for unknown keys.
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

    // Returns a key for a search, without storing the string.
    static TovikString ForLookup(std::string_view text) {
        TovikString key;
        key.value = UnsafeTextStore::GetHash(text);
        return key;
    }

    std::uint64_t value = 0;

    std::string_view Value() const { return UnsafeTextStore::GetText(value); }
    std::string ToString() const { return std::string(Value()); }
    std::size_t Length() const { return Value().size(); }
    // True for the key 0 and for the hash of an empty string.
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

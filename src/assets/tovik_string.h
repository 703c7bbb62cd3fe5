// Texts as 64-bit keys: comparing, copying and hashing them never touches a text. Each text is kept
// once, as long as a database exists.
#pragma once

#include <cstdint>
#include <string_view>

#include "assets/fixed_string.h"

class UnsafeTextStore {
  public:
    static constexpr std::uint64_t emptyHash = 0xEF46DB3751D8E999;  // of no bytes

    // Each Initialize takes one Dispose; the last of them ends all texts.
    static void Initialize();
    static void Dispose();

    // The key of a text, cut to what a FixedString512 holds; 0 for an empty one.
    static std::uint64_t Add(std::string_view text);
    static std::uint64_t Add(const FixedString512& text);
    static std::uint64_t GetHash(const FixedString512& text);
    // Empty when there is none.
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

    // A key to look something up with: the text is not kept.
    static TovikString ForLookup(std::string_view text) {
        TovikString key;
        key.value = UnsafeTextStore::GetHash(text);
        return key;
    }

    std::uint64_t value = 0;

    std::string_view Value() const { return UnsafeTextStore::GetText(value); }
    std::string ToString() const { return std::string(Value()); }
    std::size_t Length() const { return Value().size(); }
    // Of no text, or of one without characters.
    bool IsEmpty() const { return value == 0 || value == UnsafeTextStore::emptyHash; }
    bool IsValid() const { return UnsafeTextStore::Contains(value); }

    bool StartsWith(std::string_view text) const { return value && Value().starts_with(text); }
    bool EndsWith(std::string_view text) const { return value && Value().ends_with(text); }
    // Offsets in bytes, -1 if it is not in the text.
    int IndexOf(std::string_view text) const;
    int LastIndexOf(std::string_view text) const;

    // Looks no text up and stores none.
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

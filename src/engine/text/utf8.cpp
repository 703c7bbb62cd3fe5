/*
 * Decodes UTF-8 one character at a time, which the search for invalid lines builds on, and leaves
 * NFC composition to utf8proc.
 */
#include "engine/text/utf8.h"

#include <utf8proc.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

namespace engine {

char32_t TakeCharacter(std::string_view& utf8) {
    constexpr char32_t Invalid = 0xFFFD;
    const auto first = static_cast<unsigned char>(utf8.front());
    utf8.remove_prefix(1);
    if (first < 0x80) return first;
    // The first byte tells how many bytes follow: 0xE4 gives 2, and the mask 0x3F >> 2 then keeps
    // its low 4 bits.
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    if (first < 0xC2 || first > 0xF4) return Invalid;
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        // The byte that doesn't fit stays in the string, so that the next call reads it as a first
        // byte.
        if (utf8.empty() || (static_cast<unsigned char>(utf8.front()) & 0xC0) != 0x80)
            return Invalid;
        character = character << 6 | (utf8.front() & 0x3F);
        utf8.remove_prefix(1);
    }
    // Rejects characters written with too many bytes: E0 80 80 decodes to 0, below the 0x800 that
    // three bytes need.
    constexpr char32_t MinValues[] = {0, 0x80, 0x800, 0x10000};
    const bool surrogate = character >= 0xD800 && character < 0xE000;
    return character < MinValues[more] || character > 0x10FFFF || surrogate ? Invalid : character;
}

std::string ComposeCharacters(std::string_view utf8) {
    utf8proc_uint8_t* composed = nullptr;
    const utf8proc_ssize_t size =
        utf8proc_map(reinterpret_cast<const utf8proc_uint8_t*>(utf8.data()),
                     static_cast<utf8proc_ssize_t>(utf8.size()), &composed,
                     static_cast<utf8proc_option_t>(UTF8PROC_STABLE | UTF8PROC_COMPOSE));
    const std::unique_ptr<utf8proc_uint8_t, decltype(&std::free)> memory(composed, std::free);
    if (size < 0) return std::string(utf8);
    return {reinterpret_cast<const char*>(composed), static_cast<std::size_t>(size)};
}

int FindLineWithInvalidUtf8(std::string_view text) {
    for (std::string_view rest = text; !rest.empty();)
        if (TakeCharacter(rest) == 0xFFFD)
            return 1 + static_cast<int>(std::count(text.data(), rest.data(), '\n'));
    return 0;
}

bool IsSpace(char32_t character) {
    constexpr std::u32string_view Others = U" \u0085\u00A0\u1680\u2028\u2029\u202F\u205F\u3000";
    return (character >= U'\t' && character <= U'\r') ||
           (character >= 0x2000 && character <= 0x200A) || Others.find(character) != Others.npos;
}

}  // namespace engine
